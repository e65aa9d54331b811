/*
 * Sends one raw review at a time through `getGWCommentList` with a faked server and checks what
 * readers get to see. A row holds just the fields its case is about, and `toMatchObject` compares
 * just the expected ones.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { getGWCommentList } from './reviews'

// The deer takes two UTF-16 units, so masking must work by whole characters or half of it would be
// left.
test.each([
  ['who is anonymous', { anonymous: '1', nickname: ' 林小鹿🦌 ' }, { nickname: '林**🦌' }],
  ['who has told his name', { anonymous: 0, nickname: '林小鹿' }, { nickname: '林小鹿' }],
  ['without a picture of himself', { headerImg: null }, { headerImg: 'https://pics/lmv_upload/images/defaultheadimg.png' }],
  ['with pictures', { pic: 'lmv_upload/a.jpg,,https://x/b.jpg' }, { gwComImgList: ['https://pics/lmv_upload/a.jpg', 'https://x/b.jpg'] }],
  ['whose order is nobody else’s business', { userId: 7, orderId: 'T20261222113002516' }, { orderNo: '尾号2516' }],
  ['who wrote little', { pic: '', createDate: '2026-05-06 10:00:00' }, { content: '', gwComImgList: [], createDateStr: '2026.05.06' }],
])('a reviewer %s', async (_, row, shown) => {
  // Stored paths start with `lmv_upload` as well, yet the finished address must have it once.
  store.sidebar.DataUrl = 'https://pics/lmv_upload'
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { dataList: [row], countmap: { c: 3 } } } })
  const { data } = await ask(getGWCommentList, { parentId: 0 }, { size: 10, index: 1 })
  expect(data).toMatchObject({ dataList: [shown], countmap: { c: 3 } })
})
