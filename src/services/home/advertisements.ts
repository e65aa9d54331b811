import { clsCall } from '@/core/answer'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr } from '@/core/values'
import { listOf, pathsOf, type RawRow } from '../rows'

/** What is shown for some seconds before something else goes on: pictures, or a video. */
export type Advertisement = NonNullable<ReturnType<typeof advertisementOf>>
function advertisementOf(row: RawRow | undefined) {
  // The film can also lie where the pictures are.
  const film = getDBColInt(row?.formatType) === 2 && getDBColStr(row?.video)
  const files = (film ? [film] : pathsOf(row?.photos)).map(getSysImgUrl)
  const [formatType, seconds] = [getDBColInt(row?.formatType), getDBColInt(row?.preview_duration)]
  if (!row || getDBColInt(row.invalid) !== 0 || !files.length || ![1, 2].includes(formatType) || seconds <= 0) return undefined
  return { files, isVideo: formatType === 2, seconds, gid: getDBColInt(row.spellSetId) }
}
/** With `type` 1 that before a withdrawal, if there is one. */
export const getAdvertisement = clsCall('getAdvertisement', {
  cls: 'main_advertisement',
  action: 'advertisementList',
  label: '获取广告列表',
  answer: ({ data }: { data: { dataList?: unknown } | null }) => advertisementOf(listOf(data?.dataList)[0]),
})
