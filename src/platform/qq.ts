/** QQ is reached through its SDK from the phone app. */
interface QQSdk {
  checkClientInstalled(installed: () => void, missing: () => void, options: { client: 1 }): void
  ssoLogin(done: (user: { userid?: string }) => void, failed: (reason: unknown) => void, options: { client: 1 }): void
}
const sdk = () => (window as { QQSDK?: QQSdk }).QQSDK
/**
 * Without as const the 1 would widen to number, which the SDK's options type does not accept.
 */
const qq = { client: 1 } as const

/**
 * Compare the answer with true: 'absent', for a missing SDK, is truthy as well.
 */
export const isQQInstalled = () =>
  new Promise<boolean | 'absent'>(resolve => {
    const found = sdk()
    if (!found) return resolve('absent')
    found.checkClientInstalled(
      () => resolve(true),
      () => resolve(false),
      qq,
    )
  })

/**
 * A login that brings no userid counts as failed with an empty reason: {} becomes { failed: '' }.
 */
export const askQQ = () =>
  new Promise<{ userid: string } | 'absent' | { failed: string }>(resolve => {
    const found = sdk()
    if (!found) return resolve('absent')
    found.ssoLogin(
      ({ userid = '' }) => resolve(userid ? { userid } : { failed: '' }),
      reason => resolve({ failed: String(reason) }),
      qq,
    )
  })
