/*
 * Opens one mounted pop several times against a fake server that gives the same two rules each
 * time, and checks which text ends up in the document.
 */
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import MidContentPop from './MidContentPop.vue'

/**
 * Shop 7 has no rule of type 31, so the text of shop 9 can show whether the shop was respected.
 */
const rules = [
  { type: 31, companyId: 9, content: '<p>九号店的积分规则</p>' },
  { type: 30, companyId: 7, content: '<p onclick="steal()">七号店的储值协议</p>' },
]

test('a shop’s rules are its own; without a shop those of any shop serve, and their markup is clean', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0, data: rules } })
  const pop = createApp(MidContentPop).mount(document.createElement('div')) as InstanceType<typeof MidContentPop>
  const text = () => document.querySelector('.html')?.textContent
  void pop.showComponentPop2(31, '积分兑换规则', 7)
  await waitFor(() => expect(text()).toBe('暂无内容信息'))

  // The shop's text arrives after the pop was opened again, and must not appear there.
  void pop.showComponentPop2(31, '积分兑换规则', 7)
  void pop.showComponentPop2(31, '积分兑换规则')
  await waitFor(() => expect(text()).toBe('九号店的积分规则'))
  // The overtaken answer needs time to arrive; checked at once, the text would pass even if that
  // answer replaced it later.
  await new Promise(done => setTimeout(done, 50))
  expect(text()).toBe('九号店的积分规则')

  void pop.showComponentPop2(30, '会员储值免责协议', 7)
  await waitFor(() => expect(text()).toBe('七号店的储值协议'))
  expect(document.querySelector('[onclick]')).toBeNull()
})
