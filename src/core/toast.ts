const kit = () => import('./toastKit')

/** Says something short. The kit's toast loads by itself once the first screen stands, so that it can also say that the network is gone. */
export const toast = (message: string) =>
  void kit().then(
    ({ showToast }) => showToast(message),
    () => console.warn(message),
  )

export const loadToastAhead = () => void kit().catch(() => undefined)
