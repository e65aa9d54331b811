/** A figure of a ranking, under its heading. */
export interface RankingColumn<Row> {
  text: string
  width: number
  of(row: Row): string | number
}

/** A figure that is missing is a dash. */
export const figuresOf = <Row>(row: Row, columns: readonly RankingColumn<Row>[]) =>
  columns.map(({ width, of }) => ({ width, value: of(row) || '-' }))
