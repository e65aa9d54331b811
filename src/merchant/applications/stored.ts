import { laidOver } from '@/components/forms/editing'

/** How the server has an application, as text. Nothing where it has none. */
export const storedText = (application: object | null | undefined) => (application ? JSON.stringify(application) : '')
/** Whether the server still has it as it had when `text` was written. An older release of the client knew fewer fields of it. */
export function isAsStored(application: object | null | undefined, text: string): boolean {
  const now = storedText(application)
  return text === now || Boolean(application && text && storedText(laidOver(application, JSON.parse(text), undefined)) === now)
}
