import { settings } from '@/settings'
import { store } from './store'
import { getSysImgSrc } from './urls'

type Path = string | null | undefined

const previewRoot = () => store.sidebar.DataUrl.replace('/lmv_upload', '')

/** The full address of a picture that the server names by its path; nothing for none. */
export const getSysImgUrl = (path: Path): string => getSysImgSrc(store.sidebar.DataUrl, path)

/** For paths that always count from the preview root. */
export const getSysImgUrl2 = (path: Path): string => getSysImgSrc(previewRoot(), path)

/** Changes the list itself. */
export function getArraySysImgUrl(paths: Path[]): string[] {
  paths.forEach((path, at) => (paths[at] = getSysImgUrl2(path)))
  return paths as string[]
}

/** The path by which the server is to keep a picture. What is no address stays as it is. */
export const getSysRelativeImgUrl = <Address extends Path>(address: Address) =>
  (address && address.replace(previewRoot(), '').replace(settings.objectStorage, '')) as Address extends string ? string : Address
