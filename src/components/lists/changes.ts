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

/** Tells a list of all changes of what it shows, for as long as it is there. */
export function followChanges(listed: Listed, list: ChangingList) {
  const following = lists.get(listed) ?? new Set()
  lists.set(listed, following.add(list))
  onScopeDispose(() => following.delete(list))
}

/**
 * Something has changed that lists show, kept pages that the user comes back to among them. Without a key they ask the server anew
 * once they are on the screen, and the user stays where he was; with one they only change that row.
 */
export function changed(listed: Listed, key?: unknown, change: object = {}) {
  for (const list of lists.get(listed) ?? []) {
    if (key === undefined) list.markStale()
    else list.update(key, change)
  }
}

/** The row is gone from all lists. */
export const removed = (listed: Listed, key: unknown) => lists.get(listed)?.forEach(list => list.remove(key))
