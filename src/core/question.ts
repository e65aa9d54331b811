/** With `isDanger` the confirming button takes something away for good, and doesn't invite to be tapped. */
export interface Buttons {
  confirm?: string
  cancel?: string
  isDanger?: boolean
}
type Ask = (message: string, title?: string, buttons?: Buttons) => Promise<boolean>

/** The dialog belongs to the components, which the core does not know: the shell hands it over at the start. */
let dialog: Ask = async () => false
export const askThrough = (ask: Ask) => void (dialog = ask)

/** Asks the user. Only the confirming button means yes. */
export const agreed: Ask = (...question) => dialog(...question)

/** Tells something that the user has to acknowledge. */
export const notice = (message: string) => agreed(message, '提示', { confirm: '知道了', cancel: '' })
