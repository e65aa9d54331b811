/*
 * Mounts the real prize popup once and opens it for two stored draws in turn, reading the name
 * field of the big prize out of the page each time. Because one mounted popup serves both rows,
 * anything it kept from one draw would show up in the next.
 */
import { expect, onTestFinished, test } from 'vitest'
import { createApp, nextTick } from 'vue'
import { store } from '@/core/store'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { Prize } from '@/services/terms'
import BottomProductGWSetupPop from './BottomProductGWSetupPop.vue'
import { editInfoOf } from './product'

test('a draw shows its own goods, whichever was looked at before', async () => {
  store.toggleAdminAccountInfo({ id: 1, companyId: 101, companyName: '', username: '', userId: 1 })
  const draw = (id: number, bigPrizeName: string) => MerchantApi.setupOf({ id, type: 13, bigType: Prize.all, bigPrizeName })
  const product = { ...MerchantApi.merchantProductOf({ id: '3' }), spellList: [draw(1, ''), draw(2, '小龙虾')] }
  const modelValue = editInfoOf(product, [])
  const app = createApp(BottomProductGWSetupPop, { modelValue })
  const pop = app.mount(document.createElement('div')) as InstanceType<typeof BottomProductGWSetupPop>
  onTestFinished(() => app.unmount())

  const name = () => document.querySelector<HTMLInputElement>('[aria-label="大奖实物奖品名称"]')?.value
  const shown = []
  for (const row of modelValue.spellList) {
    pop.showComponentPop(row)
    await nextTick()
    shown.push(name())
    pop.closeComponentPop()
    await nextTick()
  }
  // The first draw expects undefined, not an empty string: the field must be missing from the page
  // altogether.
  expect(shown).toEqual([undefined, '小龙虾'])
})
