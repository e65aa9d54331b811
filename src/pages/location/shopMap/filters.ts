import type { Value } from '@/core/query'

/** What the user wants of the shops around him. An empty field filters nothing. */
export interface Filters {
  name: string
  typeId: number
  /** Within so many kilometres, or in a district. */
  near: { distance?: string; area?: string }
  /** 1 means the nearest first, the others are fields of a shop. */
  sort: 1 | 'heatSort' | 'ccnt' | ''
}
export const noFilters: Filters = { name: '', typeId: 0, near: {}, sort: '' }

export const radii = [
  { distance: '0.3', text: '附近' },
  { distance: '0.5', text: '500m' },
  { distance: '1', text: '1km' },
  { distance: '3', text: '3km' },
  { distance: '5', text: '5km' },
  { distance: '10', text: '10km' },
]
export const sorts = [
  { sort: 'heatSort', text: '综合排序' },
  { sort: 1, text: '距离优先' },
  { sort: 'ccnt', text: '开奖数量' },
] as const

/** Within a radius the nearest come first: so a radius ends any other order, and another order ends the radius. */
export function withChange(filters: Filters, change: Partial<Filters>): Filters {
  if (change.near?.distance) return { ...filters, ...change, sort: '' }
  if (change.sort && filters.near.distance) return { ...filters, ...change, near: {} }
  return { ...filters, ...change }
}

/** True when the nearest come first. Only then the distance is shown. */
export const isByDistance = ({ near, sort }: Filters) => sort === 1 || Boolean(near.distance)

/** The filters as the server takes them. It finds a district by the place of the user. */
export function wantedOf(
  filters: Filters,
  { district, province }: { district?: string; province?: string },
): Record<string, Value | undefined> {
  const { name, typeId, near, sort } = filters
  return {
    name: name.trim() || undefined,
    typeId: typeId || undefined,
    ...near,
    ...(near.area && { district, province }),
    ...(isByDistance(filters) ? { sort: 1 } : sort && { sField: sort }),
  }
}
