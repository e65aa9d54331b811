/** Takes from what was given the fields that a plain row has, as what they are there: clients send many a number as a text. */
export function known<Row extends object>(plain: Row, given: object): Row {
  const values = given as Record<string, unknown>
  const read = (value: unknown, name: string) => (typeof value === 'number' ? Number(values[name]) || 0 : String(values[name] ?? ''))
  const fields = Object.entries(plain).filter(([name]) => values[name] !== undefined)
  return { ...plain, ...Object.fromEntries(fields.map(([name, value]) => [name, read(value, name)])) }
}
