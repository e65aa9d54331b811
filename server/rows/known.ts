type Given = Readonly<Record<string, unknown>>

/** Takes from what was given the fields that a plain row has, as what they are there: clients send many a number as a text. */
export function changesIn<Row extends object>(plain: Row, given: unknown): Partial<Row> {
  const values = (given ?? {}) as Given
  const read = (value: unknown, name: string) => (typeof value === 'number' ? Number(values[name]) || 0 : String(values[name] ?? ''))
  const fields = Object.entries(plain).filter(([name]) => values[name] !== undefined)
  return Object.fromEntries(fields.map(([name, value]) => [name, read(value, name)])) as Partial<Row>
}
/** The rest is as in the plain row. */
export const known = <Row extends object>(plain: Row, given: unknown): Row => ({ ...plain, ...changesIn(plain, given) })
