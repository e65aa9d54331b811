/*
 * Runs `usePagedList` against a server that is just an array, and checks which pages are asked
 * for, which rows show and in what state the list ends. `listOf` builds both and waits for the
 * first page. A test then changes `server.rows` or queues answers in `server.trouble`, acts on the
 * list, and lets it settle with `answered`, because `more` hands back no promise. Each list lives
 * in an effect scope that is stopped after its test, which also ends its following of 'orders' in
 * `changes.ts`.
 */
import { expect, onTestFinished, test } from 'vitest'
import { effectScope, ref } from 'vue'
import type { Outcome, WantedPage } from '@/core/outcome'
import { changed, removed } from './changes'
import { type AnsweredPage, usePagedList } from './pagedList'

interface Row {
  id: number
  text?: string
}
const numbered = (first: number, last: number): Row[] => Array.from({ length: last - first + 1 }, (_, at) => ({ id: first + at }))
const failure = { refused: true, message: '忙', code: 1 }

/**
 * A function, not a ready promise: a rejection made before the list asks would count as unhandled.
 */
type Answer = () => Promise<Outcome<Row[]>>

/** A list with pages of 20 rows, and the server whose rows it shows. Answers in `trouble` are given first. */
async function listOf(rows: Row[], says: (page: AnsweredPage<Row>) => AnsweredPage<Row> = page => page, areFull = false) {
  const server = { rows, asked: [] as number[], trouble: [] as Answer[] }
  async function answer({ size, index }: WantedPage): Promise<Outcome<Row[]>> {
    server.asked.push(index)
    // The rows are cut out at the moment of the question, so later changes of `server.rows` don't
    // reach an answer on its way. Of 45 rows, page 3 gives places 40 to 44.
    return server.trouble.shift()?.() ?? { data: server.rows.slice(size * (index - 1), size * index) }
  }
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const list = scope.run(() => usePagedList(answer, { key: 'id', areFull, listed: 'orders', read: rows => says({ rows }) }))!
  await answered()
  return { server, list, ids: () => list.rows.map(({ id }) => id) }
}
/**
 * A timer fires after the pending promise steps, so this also covers several pages that the list
 * reads in one go.
 */
const answered = () => new Promise(done => setTimeout(done))
async function toEnd(list: { state: string; more(): void }) {
  // The limit lets a list that finds no end fail its test instead of hanging it.
  for (let pages = 0; list.state === 'idle' && pages < 20; pages++) {
    list.more()
    await answered()
  }
}

const without = (...gone: number[]) => numbered(1, 45).filter(({ id }) => !gone.includes(id))
const ids = (rows: Row[]) => rows.map(({ id }) => id)
type Step = (server: { rows: Row[] }, list: { remove(id: number): void; more(): void }) => void
const cancel =
  (...gone: number[]): Step =>
  (server, list) => {
    // The server has to lose the rows first: `remove` on a loading list asks again at once, and
    // would otherwise be given the old rows.
    server.rows = server.rows.filter(({ id }) => !gone.includes(id))
    gone.forEach(list.remove)
  }
// Taking out row 5 lowers the position from 20 to 19, so page 1 is read again. There row 21 has
// moved up, and the known keys hold back the rest. If page 2 was on its way, its answer is dropped
// for this newer question. A new row 0 pushes row 20 onto page 2, where its key is known; row 0
// itself stays unseen, as page 1 isn't read again.
test.each<[string, Step, Row[]]>([
  ['nothing changes', () => {}, without()],
  ['one is taken out', cancel(5), without(5)],
  ['a whole page is taken out', cancel(...ids(numbered(1, 20))), numbered(21, 45)],
  ['one is taken out that the server still lists', (_, list) => list.remove(5), without(5)],
  ['one is taken out while the next page is on its way', (...given) => (given[1].more(), cancel(5)(...given)), without(5)],
  ['a new one moves the others to later pages', server => void server.rows.unshift({ id: 0 }), without()],
])('every row shows once when %s', async (_, step, expected) => {
  const { server, list, ids: shown } = await listOf(numbered(1, 45))
  step(server, list)
  await answered()
  await toEnd(list)
  expect(shown()).toEqual(ids(expected))
  expect(list.state).toBe('end')
})

// Without a total or a last page, 40 rows need a third question, whose empty answer is the end. A
// page left out entirely makes the list read on by itself. Where all 45 rows come each time, page
// 2 adds nothing and page 3 begins with the same key as page 2, which ends it.
test.each<[string, number, (page: AnsweredPage<Row>) => AnsweredPage<Row>, number[]]>([
  ['its last page is full', 40, page => page, [1, 2, 3]],
  ['it says how many there are', 40, page => ({ ...page, total: 40 }), [1, 2]],
  ['it says which page is the last', 40, page => ({ ...page, isLast: page.rows.at(-1)?.id === 40 }), [1, 2]],
  ['it gives fewer rows than it was asked for', 45, ({ rows }) => ({ rows: rows.slice(1) }), [1, 2, 3, 4]],
  [
    'the screen leaves a whole page out',
    45,
    ({ rows }) => ({ rows: rows.filter(({ id }) => id > 20), isLast: !rows.length }),
    [1, 2, 3, 4],
  ],
  ['it knows no pages', 45, () => ({ rows: numbered(1, 45) }), [1, 2, 3]],
])('the server is asked no further than its last page when %s', async (_, count, says, pages) => {
  const { server, list } = await listOf(numbered(1, count), says)
  await toEnd(list)
  expect(server.asked).toEqual(pages)
  expect(list.state).toBe('end')
})

test('a server that fills its pages is not asked beyond a short one', async () => {
  const { server, list } = await listOf(numbered(1, 45), undefined, true)
  await toEnd(list)
  expect([server.asked, list.state]).toEqual([[1, 2, 3], 'end'])
  // How many there are it can say as well, and that counts for more.
  const counted = await listOf(numbered(1, 45), ({ rows }) => ({ rows: rows.slice(1), total: 42 }), true)
  // The first page has 19 rows and would end the list as a short one. The total of 42 makes it
  // read on: 19, 38, 42.
  await toEnd(counted.list)
  expect(counted.list.rows).toHaveLength(42)
})

test('rows with one key are all shown, but none of them once more on a later page', async () => {
  // Each share of an order has the number of the order.
  const { server, list, ids: shown } = await listOf([{ id: 7 }, { id: 7 }, ...numbered(1, 3)])
  // The 18 numbered rows and two of the 7s fill page 1. Page 2, which is asked for next, holds one
  // 7 and the 9.
  server.rows = [...numbered(30, 47), { id: 7 }, { id: 7 }, { id: 7 }, { id: 9 }]
  list.more()
  await answered()
  expect(shown()).toEqual([7, 7, 1, 2, 3, 9])
})

test('what a key names but once shows once, however often the server lists it', async () => {
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const rows = [{ id: 7 }, { id: 8 }, { id: 7 }]
  const list = scope.run(() => usePagedList(async () => ({ data: rows }), { key: 'id', areUnique: true }))!
  await answered()
  expect(list.rows).toEqual([{ id: 7 }, { id: 8 }])
})

test('what is changed while a page is on its way stays changed, on the rows that come as well', async () => {
  const { server, list } = await listOf(numbered(1, 40))
  let arrive!: (page: Outcome<Row[]>) => void
  server.trouble = [() => new Promise(resolve => (arrive = resolve))]
  list.more()
  // The running read began with the old row 2 and doesn't have row 22 yet. Both changes are kept
  // aside and laid over the rows once the page arrives.
  for (const id of [2, 22]) list.update(id, { text: '已读' })
  arrive({ data: numbered(21, 40) })
  await answered()
  expect(list.rows.filter(({ text }) => text).map(({ id }) => id)).toEqual([2, 22])
})

test('a refused page is asked for again, and the rows stay', async () => {
  const { server, list } = await listOf(numbered(1, 30))
  server.trouble = [async () => ({ failure }), () => Promise.reject('unreadable')]
  // Page 1 was full, so the refusal is no end. The rejected answer carries no `Failure`, so the
  // list has failed without a reason to show.
  for (const expected of [failure, undefined]) {
    list.more()
    await answered()
    expect([list.rows.length, list.state, list.failure]).toEqual([20, 'failed', expected])
  }
  list.more()
  await answered()
  expect([list.rows.length, list.state, server.asked]).toEqual([30, 'idle', [1, 2, 2, 2]])
})

// A refusal counts as the end only if the server gave fewer than 20 rows and told neither `isLast`
// nor `total`. `given` goes before the rows shown: 15 of 20 are still a full page.
test.each<[string, number, string, ((page: AnsweredPage<Row>) => AnsweredPage<Row>)?]>([
  ['is the end after a page that was not full', 19, 'end'],
  ['is a failure after a full one', 20, 'failed'],
  ['is a failure after a full one of which the screen shows less', 20, 'failed', ({ rows }) => ({ rows: rows.slice(5), given: 20 })],
  ['is a failure where it was said that more follow', 19, 'failed', page => ({ ...page, isLast: false })],
  ['is a failure where more were counted', 19, 'failed', page => ({ ...page, total: 30 })],
])('a refusal to go on %s', async (_, count, state, says) => {
  const { server, list } = await listOf(numbered(1, count), says)
  server.trouble = [async () => ({ failure })]
  list.more()
  await answered()
  expect([list.rows[0].id, list.state]).toEqual([says && count === 20 ? 6 : 1, state])
})

test('where any refusal is the end, an empty list has the words of its latest answer, and silence is still a failure', async () => {
  const refused = (message: string) => ({ failure: { ...failure, message } })
  const answers: Outcome<Row[]>[] = [
    { data: numbered(1, 20) },
    refused('没有了'),
    refused('暂无红包'),
    refused('暂无购物币'),
    { data: [] },
    { failure: { ...failure, refused: false } },
  ]
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const list = scope.run(() => usePagedList(async () => answers.shift()!, { key: 'id', refusalEnds: true }))!
  await answered()
  list.more()
  const seen = []
  // The first round sees the answer to `more`, each later one that to a `reload`. The refusal's
  // words are kept only while the list has no rows, so '没有了' doesn't show after 20 of them.
  for (; ; list.reload()) {
    await answered()
    seen.push([list.rows.length, list.state, list.failure?.message])
    if (!answers.length) break
  }
  expect(seen).toEqual([
    [20, 'end', undefined],
    [0, 'end', '暂无红包'],
    [0, 'end', '暂无购物币'],
    [0, 'end', undefined],
    [0, 'failed', '忙'],
  ])
})

test('a refresh keeps the rows in view, and what comes late never lands among the new ones', async () => {
  const { server, list, ids } = await listOf(numbered(1, 20))
  let arrive!: (late: Outcome<Row[]>) => void
  server.trouble = [() => new Promise(resolve => (arrive = resolve))]
  list.more()
  // `more` has already taken the held answer out of `trouble`, so the refresh is answered from
  // these rows.
  server.rows = numbered(7, 9)
  void list.refresh()
  expect(ids()).toHaveLength(20)
  await answered()
  arrive({ data: numbered(21, 22) })
  await answered()
  expect([ids(), list.state]).toEqual([[7, 8, 9], 'idle'])
})

test('a list hears of what other pages have changed', async () => {
  const { server, list } = await listOf(numbered(1, 45))
  await toEnd(list)
  changed('orders', 2, { text: '已付款' })
  removed('orders', 1)
  changed('members')
  expect([list.rows.length, list.rows[0], list.isStale]).toEqual([44, { id: 2, text: '已付款' }, false])

  changed('orders')
  expect(list.isStale).toBe(true)
  server.rows = numbered(2, 60)
  server.asked = []
  // Whole pages are read until 30 rows are there, which makes 40.
  await list.refresh(30)
  expect([list.rows.length, list.isStale, server.asked]).toEqual([40, false, [1, 2]])
})

test('another period starts the list anew, and every page is asked by what the first one was asked by', async () => {
  const period = ref('2026-12')
  const asked: string[] = []
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const list = scope.run(() =>
    usePagedList(
      async ({ index }, { month }) => {
        asked.push(`${month}/${index}`)
        return { data: numbered(index * 20, index * 20 + 19) }
      },
      { key: 'id', asks: () => ({ month: period.value }) },
    ),
  )!
  await answered()
  list.more()
  // The period can change before the list has noticed it.
  period.value = '2026-11'
  await answered()
  list.more()
  await answered()
  expect(asked).toEqual(['2026-12/1', '2026-12/2', '2026-11/1', '2026-11/2'])
})

test.each<[string, Row[], number[]]>([
  ['alone', [...numbered(1, 18), { id: 20 }, { id: 19 }, ...numbered(21, 45)], [4]],
  ['with all others once some have come or gone', numbered(2, 46), [4, 1, 2]],
])('rows that have changed places are read anew, %s', async (_, now, asked) => {
  const { server, list, ids: shown } = await listOf(numbered(1, 45))
  await toEnd(list)
  Object.assign(server, { rows: now, asked: [] })
  // Places count from 0. Sizes 4 and 5 would split places 18 to 21 over two pages; with 6, page 4
  // holds places 18 to 23. If the same keys come back, only these rows are replaced. In the second
  // case row 25 is new there, so the list is read from its start for 22 rows, which takes two
  // pages of 20.
  await list.reread(18, 21)
  expect([shown(), server.asked]).toEqual([ids(now).slice(0, asked.length > 1 ? 40 : 45), asked])
})
