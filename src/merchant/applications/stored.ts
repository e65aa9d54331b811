/** How the server has an application, as text. Nothing where it has none. */
export const storedText = (application: object | null | undefined) => (application ? JSON.stringify(application) : '')
