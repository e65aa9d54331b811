/** How the server has an application, as text. Nothing where it has none. */
export const storedText = (application: object | null | undefined) => (application ? JSON.stringify(application) : '')

/** Why it can't be sent: another phone was faster, or it has been looked through since. What was typed here rests on an older one. */
export const changedSince = (stored: string, application: object | null) =>
  storedText(application) === stored ? undefined : '进件资料已在别处提交或审核，请返回后重新进入查看'
