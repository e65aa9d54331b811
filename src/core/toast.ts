let loading: Promise<typeof import('./toastKit')> | undefined
/** Loaded once for all: two loads at the same time can end in any order, and the older message would lie over the newer one. */
const kit = () =>
  (loading ??= import('./toastKit').catch(failure => {
    loading = undefined
    throw failure
  }))

/** Says something short. The kit's toast loads by itself once the first screen stands, so that it can also say that the network is gone. */
export const toast = (message: string) =>
  void kit().then(
    ({ showToast }) => showToast(message),
    () => console.warn(message),
  )

/** What was said turns out to be wrong. */
export const unsay = () => void loading?.then(({ closeToast }) => closeToast())

export const loadToastAhead = () => void kit().catch(() => undefined)
