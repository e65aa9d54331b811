const forever = '长期'
const endOf = (end: string) => (['2999.12.31', '29991231'].includes(end) ? forever : end)

/** How the period of a paper is shown and typed: "2020.01.01-长期". */
export function periodText(begin: string, end: string): string {
  const shown = endOf(end)
  return begin || shown ? `${begin}-${shown}` : ''
}
/** What stands before the first "-", and what behind it. More is not looked at. */
export function periodIn(text: string): [begin: string, end: string] | undefined {
  const [begin, end] = text.split('-').map(part => part.trim())
  return end === undefined ? undefined : [begin, endOf(end)]
}
/** As the photo of an identity card tells it. */
export const toldPeriod = ({ validPeriod }: { validPeriod: string }) => periodIn(validPeriod)?.join('-') ?? validPeriod
/** The same without an end. */
export function endless(text: string): string {
  const [begin, , ...more] = text.split('-')
  return [begin, forever, ...more].join('-')
}
