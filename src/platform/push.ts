/** The phone's registration with the push service, as the last run left it. */
const registration = 'QZV-JPushRegistrationId'
const user = 'QZV-JPushUserId'

export function getJPushUserId(): string {
  try {
    return localStorage.getItem(user) ?? ''
  } catch {
    return ''
  }
}

export function clearJPushData() {
  try {
    localStorage.removeItem(registration)
    localStorage.removeItem(user)
  } catch (failure) {
    console.error('清空极光缓存失败:', failure)
  }
}
