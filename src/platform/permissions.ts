/** What Android lets an app do only if its user agrees, by its own names: `ACCESS_FINE_LOCATION`. Others have no such list. */
interface PermissionPlugin {
  checkPermission(name: string, answer: (state: { hasPermission: boolean }) => void, failed: () => void): void
  requestPermission(name: string, answer: (state: { hasPermission: boolean }) => void, failed: () => void): void
}
const plugin = () => (window as { cordova?: { plugins?: { permissions?: PermissionPlugin } } }).cordova?.plugins?.permissions

const asked = (call: 'checkPermission' | 'requestPermission', name: string) =>
  new Promise<boolean>(resolve =>
    plugin()![call](
      `android.permission.${name}`,
      ({ hasPermission }) => resolve(hasPermission),
      () => resolve(false),
    ),
  )

/** Asks the user only where he has not agreed yet. */
export async function wantPermission(name: string): Promise<'held' | 'granted' | 'refused' | 'absent'> {
  if (!plugin()) return 'absent'
  if (await asked('checkPermission', name)) return 'held'
  return (await asked('requestPermission', name)) ? 'granted' : 'refused'
}
