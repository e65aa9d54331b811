/*
 * Answers what a user has got for his group buys and whom he has brought in. The money comes from
 * purse entries, each completed with its period; the people come from the users, marked by whether
 * they have bought.
 */
import { matching, paged } from './lists'
import type { Operations } from './operation'
import { periodOf } from './periods'
import type { State } from './state'

/** Whom a user has brought in. */
export const promotedBy = (userId: number, { users, orders }: State) =>
  users
    .filter(({ shareuser }) => shareuser?.id === userId)
    .map(({ id, contact, headerImg }) => {
      // One order with status 1 is enough; with orders in other statuses alone the friend stays
      // 未购.
      const hasBought = orders.some(order => order.userId === id && order.status === 1)
      return { id, contact, headerImg, buyinfo: hasBought ? '已购' : '未购' }
    })

export const earningOperations: Operations = {
  // What a commander has got for his cases.
  'main_moneyBalance/getTZMoneyDetailList': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer(asked, state) {
      const own = state.purse.filter(({ userId, type }) => userId === asked.userId && type === 29)
      // Paging comes first, so periodOf runs only for the entries that are sent. createDate goes
      // out as updateDate, and periodsid is left out.
      return paged(matching(own, asked, { status: 'status' }), asked).map(({ periodsid, createDate, ...entry }) => {
        const { pstatus, gid, totalNum, periods, productName } = periodOf(periodsid, state)
        return { ...entry, updateDate: createDate, pstatus, gid, totalNum, periods, productName }
      })
    },
  },
  'redEnvelope_changePurse/tgCommissionInfo': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: ({ userId }, state) => ({ userList: promotedBy(userId, state), tgCommission: [] }),
  },
  'redEnvelope_changePurse/tgUserList': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: ({ userId }, state) => ({ userList: promotedBy(userId, state) }),
  },
}
