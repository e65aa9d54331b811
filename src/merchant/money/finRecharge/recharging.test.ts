import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { PayforResult } from '@/components/payment/payment'
import { kept } from '@/core/storage'
import { type AccountInfo, store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { useShopRecharge } from './recharging'

const open = vi.hoisted(() => vi.fn())
vi.mock('@/components/pops/pop', async original => ({
  ...(await original<object>()),
  usePop: () => ({ Pop: {}, open, isOpen: ref(false) }),
}))

test.each([
  ['has turned back', 0, false],
  ['could not pay', -1, true],
] as const)(
  'who %s in the payment app can choose the other one for the same recharge, until he closes the pop himself',
  async (_, tag, isNoted) => {
    open.mockClear()
    store.toggleAdminAccountInfo({ id: 1, companyId: 7 } as AccountInfo)
    fakeServer.reply = () => ({ body: { code: 0, data: {} } })
    const { recharge, finish } = inSetup(() => useShopRecharge(() => undefined))
    await recharge(5)
    const [payment] = open.mock.lastCall!
    const end = (tag: PayforResult['tag']) => finish({ tag, message: '', orderId: payment.orderId, paytype: 'wx' })
    end(tag)
    await expect.poll(() => open.mock.calls).toEqual([[payment], [payment]])
    expect(kept.payforPayNo.read()).toMatchObject({ orderNo: { oid: payment.orderId } })
    end(-9)
    expect(open).toHaveBeenCalledTimes(2)
    // Whether a payment that has failed arrives after all is looked at before the next one.
    expect(kept.payforPayNo.read() !== null).toBe(isNoted)
  },
)
