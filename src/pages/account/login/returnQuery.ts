import type { LocationQuery } from 'vue-router'

/** What an outside service sends back with the user. Some write it before the "#" of the address, some behind it. */
export const returnQuery = (query: LocationQuery): Record<string, string | undefined> =>
  Object.fromEntries([
    ...new URLSearchParams(location.search),
    ...Object.entries(query).map(([name, value]) => [name, String([value].flat()[0] ?? '')]),
  ])
