import { useCascaderAreaData } from '@vant/area-data'
import type { Region } from './regions'

type Entry = ReturnType<typeof useCascaderAreaData>[number]
const regionOf = ({ value, text, children }: Entry): Region => ({ code: value, name: text, children: children?.map(regionOf) })

/** All provinces with their cities and districts, by the codes of GB/T 2260. Large: for what is itself loaded on demand. */
export const regionTable = useCascaderAreaData().map(regionOf)
