import { onScopeDispose } from 'vue'

/** What lists show and other pages change. */
export type Listed =
  | 'orders'
  | 'favourites'
  | 'reviews'
  | 'addresses'
  | 'members'
  | 'pointOrders'
  | 'memberLevels'
  | 'products'
  | 'productClasses'
  | 'extras'
  | 'cases'
  | 'staff'
  | 'staffRanks'
  | 'entries'

interface ChangingList {
  markStale(): void
  update(key: unknown, change: object): void
  remove(key: unknown): void
}
const lists = new Map<Listed, Set<ChangingList>>()

/** Tells a list about changes of its rows, as long as the list exists. */
export function followChanges(listed: Listed, list: ChangingList) {
  const following = lists.get(listed) ?? new Set()
  lists.set(listed, following.add(list))
  onScopeDispose(() => following.delete(list))
}

/**
 * Tells all lists that their rows have changed, also those on kept pages. With a `key` only that row changes. Without one the lists ask
 * the server anew once they are on the screen, and the user keeps his place.
 */
export function changed(listed: Listed, key?: unknown, change: object = {}) {
  for (const list of lists.get(listed) ?? []) {
    if (key === undefined) list.markStale()
    else list.update(key, change)
  }
}

/** The row is gone from all lists. */
export const removed = (listed: Listed, key: unknown) => lists.get(listed)?.forEach(list => list.remove(key))
