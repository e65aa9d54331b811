/*
 * Compares the menu of each deployment with the full one, so a case needs to name only the entries
 * that it loses.
 */
import { expect, test } from 'vitest'
import { menuPages } from './entries'

const all = { isInner: true, isIOS: false, isOpenGWGroup: false }

test.each([
  ['a public deployment', { isInner: false }, ['抽大奖']],
  ['an iPhone that may not show everything', { isIOS: true }, ['我是团长', '抽大奖']],
  ['an iPhone that may', { isIOS: true, isOpenGWGroup: true }, []],
])('%s shows ten entries on its first page, and leaves out what is not for it', (_, deployment, hidden) => {
  const names = (pages: ReturnType<typeof menuPages>) => pages.flat().map(({ name }) => name)
  const pages = menuPages({ ...all, ...deployment })
  expect(pages[0]).toHaveLength(10)
  // The hidden names must be given in menu order: 我是团长 stands before 抽大奖.
  expect(names(menuPages(all)).filter(name => !names(pages).includes(name))).toEqual(hidden)
})
