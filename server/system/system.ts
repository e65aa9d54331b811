import { matching } from '../lists'
import { type Asked, onlyFor, type Operations, Whole } from '../operation'
import type { State } from '../state'

interface CacheEntry {
  key: string
  /** Seconds. */
  time: number
  value: string
}

/** A key that ends with the id of a user is for him alone. */
function checkKey(key: string, asked: Asked, { users }: State) {
  const owner = users.find(({ id }) => key.endsWith(`-${id}`))
  if (owner) onlyFor(owner.id, asked)
}

export const systemOperations: Operations = {
  'product_shopapply/QuerySysInfo': {
    answer: (asked, state) => matching(state.systemParameters, asked, { param: 'param' }),
  },

  'POST insert': {
    answer(asked, state) {
      const { key, time, value } = asked.body as CacheEntry
      checkKey(key, asked, state)
      state.cache.set(key, { value, until: Date.now() + time * 1000 })
    },
  },
  'GET get': {
    answer(asked, state) {
      const { key = '' } = asked.params
      checkKey(key, asked, state)
      const entry = state.cache.get(key)
      // Nothing is kept under most keys: the answer has no words then, and a code that is neither a success nor a fault.
      return new Whole(entry && entry.until > Date.now() ? { msg: entry.value } : { code: 404, msg: '' })
    },
  },

  // Pictures are served by their own address.
  'stone_UplodaImg/downloadFile': { answer: () => [] },
  'GET stat/add': { answer: () => null },
  // Who is paid for the orders of a shop; the client knows the field by this spelling.
  'shoppingSource_shoppingSource/findShoppingMallSource': {
    signed: ['sm_companyId', 'wx_appId', 'appId', 'timestamp'],
    answer: () => ({ soruceId: 1 }),
  },
}

/** What a phone app finds when it looks for a newer version of itself. Nobody can install this one: there is no such package. */
export const versionDescription = `<?xml version="1.0" encoding="utf-8"?>
<update>
  <name>1.10.0</name>
  <ios>1.10.0</ios>
  <dt>2026-12-18</dt>
  <remark>拼团开奖后，中奖红包直接到钱包\\n附近门店按距离排序更准\\n修复外卖订单偶尔重复提醒的问题</remark>
  <url>https://example.com/app/qzvapp.apk</url>
  <fg>0</fg>
</update>
`
