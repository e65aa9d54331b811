import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { type LoadPage, usePagedList } from './pagedList'

type Ask = { index: number; done: Parameters<LoadPage<number>>[1] }
function listOf(size = 2) {
  const asked: Ask[] = []
  const list = effectScope().run(() => usePagedList<number>((index, done) => void asked.push({ index, done }), { size }))!
  return { list, asked, last: () => asked.at(-1)! }
}

test('a failed page is asked for again, and the rows stay', () => {
  const { list, asked, last } = listOf()
  last().done([1, 2])
  list.more()
  last().done('failed', '忙')
  expect([list.rows, list.state, list.failure]).toEqual([[1, 2], 'failed', '忙'])
  list.more()
  last().done([3])
  expect(asked.map(({ index }) => index)).toEqual([1, 2, 2])
  expect([list.rows, list.state]).toEqual([[1, 2, 3], 'end'])
})

test('what comes late never lands in another list', () => {
  const { list, asked } = listOf()
  list.reload()
  asked[1].done([5, 6])
  asked[0].done([1, 2])
  asked[1].done([7, 8])
  expect(list.rows).toEqual([5, 6])
})

test('a refresh keeps the rows in view until the new ones are there', () => {
  const { list, last } = listOf()
  last().done([1, 2])
  list.refresh()
  expect(list.rows).toEqual([1, 2])
  last().done([9])
  expect([list.rows, list.state]).toEqual([[9], 'end'])
})

test('no page is asked for while one is on its way, nor after the last', () => {
  const { list, asked, last } = listOf()
  list.more()
  last().done([1])
  list.more()
  expect(asked).toHaveLength(1)
})
