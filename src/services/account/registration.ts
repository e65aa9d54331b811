/*
 * Asks for the user's finished welcome entries and judges the first one by age and amount. A
 * failed request is passed on as a failure, so that it can't be mistaken for "no reward".
 */
import { clsCall, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDBColDate, getTimesByDateTime } from '@/core/dates'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColDecimal } from '@/core/values'
import { LedgerStatus, LedgerType } from '../terms'

const registrationBonus = clsCall('registrationBonus', {
  cls: 'redEnvelope_changePurse',
  action: 'changePurseInfo',
  label: '获取零钱明细',
  before: ['userId'],
  // Up to five rows are asked for, but the server's order decides which one counts; null or an
  // empty list gives undefined.
  answer: ({ data }: { data: { createDate?: string; money?: unknown }[] | null }) => data?.[0],
})
/** Whether the user has got the reward for registering within the last two minutes. */
export const dowithUserRegister = ownCall(
  'dowithUserRegister',
  async (userId: number): Promise<Outcome<boolean>> => {
    const { data: bonus, failure } = await ask(registrationBonus, {
      userId,
      status: LedgerStatus.done,
      type: LedgerType.welcome,
      pageSize: 5,
      pageIndex: 1,
    })
    if (failure) return { failure }
    // Measured against this device's clock: one that runs two minutes fast hides a new reward.
    const isFresh = getTimesByDateTime(getDBColDate(bonus?.createDate), new Date(), 2) < 2
    return { data: getDBColDecimal(bonus?.money, store.sidebar.limitQPDecCnt) > 0 && isFresh }
  },
  'dowithAfterUserRegister',
)
