/*
 * Runs raw order rows through the service's own conversion and checks what `pictureOf` makes of
 * them for one user: figures, name, time and the link in the code.
 */
import { expect, test } from 'vitest'
import { dowithCommonGetGWOrderList } from '@/services/groupbuy/gwOrderRow'
import { pictureOf } from './figures'

const [me, friend] = [7, 8]
/**
 * The friend's row comes first, so taking any first row would show 88 and the wrong name. The
 * user's own 1 + 0.5 gives 1.5, and the later 2 is not added.
 */
const places = dowithCommonGetGWOrderList({
  rspCode: 0,
  data: [
    { userId: friend, contact: '周海宁', cmoney: 88, win: 1 },
    { userId: me, contact: '林小鹿', product_id: 3, type: 12, totalNum: 8, companyId: 101, create_date: '2026-05-01 10:00:00' },
    { userId: me, cmoney: 1, cmoneysm: 0.5, win: 1 },
    { userId: me, cmoney: 2 },
  ],
})

test.each([
  ['money', 1, { hbmoney: 1.5 }],
  ['goods', 2, { productcount: 1 }],
  ['both', 3, { productcount: 1, hbmoney: 1.5 }],
])('a picture of %s tells what its own user has won', (_, kind, figures) => {
  const { stype, hbmoney, productcount, userName, producttime, url } = pictureOf(places, me, kind) as Record<string, unknown>
  // `toEqual` ignores undefined keys, so a figure that the kind leaves out passes.
  expect({ stype, hbmoney, productcount }).toEqual({ stype: kind, ...figures })
  expect([userName, producttime]).toEqual(['林小鹿', '2026.05.01 10:00'])
  expect(url).toMatch(/#\/\?mutag=10\|pid=3\|num=8\|tp=12\|cmid=101\|suid=7\|mbid=0$/)
})
