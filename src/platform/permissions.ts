import { phoneDevice } from './device'

/** Android's permissions, by their own names such as `ACCESS_FINE_LOCATION`. Other systems have no such list. */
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

/** Asks for the permission only if the user has not given it yet. */
export async function wantPermission(name: string): Promise<'held' | 'granted' | 'refused' | 'absent'> {
  const device = await phoneDevice()
  // On an iPhone the plugin claims that every permission is held.
  if (device === 'absent' || device.isIOS || !plugin()) return 'absent'
  if (await asked('checkPermission', name)) return 'held'
  return (await asked('requestPermission', name)) ? 'granted' : 'refused'
}
