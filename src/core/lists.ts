/** The last row that is meant. The oldest browsers have no `findLast`. */
export function findLast<Row>(rows: readonly Row[], isMeant: (row: Row) => unknown): Row | undefined {
  return [...rows].reverse().find(isMeant)
}
