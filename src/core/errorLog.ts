import { toast } from './toast'

/** The place where an event worth recording would be recorded; so far nothing leaves the device. */
// eslint-disable-next-line @typescript-eslint/no-unused-vars
function setDataLogInfo(message: string, detail: unknown) {}

export function setErrorLogMsg(message: string, detail: unknown, showToast: boolean) {
  if (showToast) toast(message)
  try {
    setDataLogInfo(message, detail)
  } catch {
    // Logging never disturbs the caller.
  }
}

export const saveDBError = (message: string, detail: unknown, _userId?: number | string) => setErrorLogMsg(message, detail, false)
