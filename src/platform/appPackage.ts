import { isPhoneApp } from './phone'

/** The phone app as a package: which one is installed, and how an Android phone gets a newer one. A browser has none. */
export async function installedVersion(): Promise<string | 'absent'> {
  if (!isPhoneApp()) return 'absent'
  const { App } = await import('@capacitor/app')
  return (await App.getInfo()).version
}

export interface Failure {
  failed: string
}
const invalidAddress = '5'
/** Codes of the plugin end in a number, as in OS-PLUG-FLTR-0008. */
const numberOf = (code = '') => code.replace(/^.*-0*/, '')

/** Downloads a package over https, so that nobody can change it on the way. `told` gets the part that has arrived, from 0 to 1. */
export async function downloadPackage(address: string, told: (share: number) => void): Promise<{ file: string } | Failure> {
  if (!/^https:\/\//i.test(address)) return { failed: invalidAddress }
  const [{ Directory, Filesystem }, { FileTransfer }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/file-transfer'),
  ])
  const following = await FileTransfer.addListener('progress', ({ lengthComputable, bytes, contentLength }) => {
    if (lengthComputable) told(bytes / contentLength)
  })
  try {
    const { uri } = await Filesystem.getUri({ directory: Directory.ExternalCache, path: 'Download/Pass/qzvapp.apk' })
    await FileTransfer.downloadFile({ url: address, path: uri, progress: true })
    return { file: uri }
  } catch (failure) {
    return { failed: numberOf((failure as { code?: string }).code) }
  } finally {
    void following.remove()
  }
}

/** Hands a package to the phone's own installer, which checks who has signed it and asks the user. */
export async function openInstaller(file: string): Promise<'done' | Failure> {
  const { FileOpener } = await import('@capacitor-community/file-opener')
  return FileOpener.open({ filePath: file, contentType: 'application/vnd.android.package-archive' }).then(
    () => 'done',
    ({ message }: Error) => ({ failed: message }),
  )
}
