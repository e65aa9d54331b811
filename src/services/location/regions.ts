/** A province, a city or a district. */
export interface Region {
  code: string
  name: string
  /** Under which it is found, where a table is ordered by letters. */
  letter?: string
  children?: readonly Region[]
}

/** Follows a way of names or codes from the top of a table down, as far as it is known there. */
export function regionsOnWay<Entry extends { children?: readonly Entry[] }>(
  way: readonly string[],
  table: readonly Entry[],
  isMeant: (entry: Entry, part: string) => boolean,
): Entry[] {
  const found: Entry[] = []
  let level: readonly Entry[] | undefined = table
  for (const part of way) {
    const region: Entry | undefined = level?.find(entry => isMeant(entry, part))
    if (!region) break
    found.push(region)
    level = region.children
  }
  return found
}
