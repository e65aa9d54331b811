import { sumOf } from '@/core/money'
import { LedgerType } from '@/services/terms'
import { balanceOf, cents, entriesOf } from '../wallet/ledger'
import { matching, nextId } from '../lists'
import { type Asked, type Operations, refuse, Whole } from '../operation'
import type { State } from '../state'
import { timeText } from '../time'

export type MemberCard = State['members']['cards'][number]

const profileOf = ({ userId }: Asked, { members }: State) => members.profiles.find(profile => profile.userId === userId)

const ownCard = (companyId: number, asked: Asked, state: State) =>
  state.members.cards.find(card => card.companyId === companyId && card.memberId === profileOf(asked, state)?.id)
/** The user's card at a shop, if he has one and can use it. */
export function cardAt(companyId: number, asked: Asked, state: State): MemberCard | undefined {
  const card = ownCard(companyId, asked, state)
  return card?.delFlag === 0 ? card : undefined
}
/** The same for what can't be done without a card: it is refused. */
export const usableCard = (companyId: number, asked: Asked, state: State): MemberCard =>
  cardAt(companyId, asked, state) ??
  refuse(ownCard(companyId, asked, state)?.delFlag === 2 ? '该会员已冻结请联系店铺管理员解冻处理！' : '您还不是该店会员')
export const levelOf = ({ memberLevelId }: Pick<MemberCard, 'memberLevelId'>, { members }: State) =>
  members.levels.find(level => level.memberLevelId === memberLevelId)

/** Orders that the user has free at a shop. */
export const freeOrdersOf = (companyId: number, asked: Asked, state: State) =>
  state.members.freeOrders.filter(
    free =>
      free.status === 0 &&
      free.delFlag === 0 &&
      free.companyId === companyId &&
      free.memberId === cardAt(companyId, asked, state)?.memberId,
  )

/** What came onto a card and was paid with it. */
export function entriesWith({ memberId, companyId }: MemberCard, state: State) {
  const { userId } = state.members.profiles.find(({ id }) => id === memberId)!
  return entriesOf('stored', { userId, companyId }, state)
}
/** In cents: what a member has paid for value on his card, and what he has bought with it. What he was given, or paid back, doesn't count. */
export function totalsOf(card: MemberCard, state: State) {
  const entries = entriesWith(card, state)
  const sum = (...types: number[]) =>
    sumOf(
      entries.filter(({ type }) => types.includes(type)),
      ({ money, given = 0 }) => cents(money - given),
    )
  return { recharged: sum(LedgerType.recharged), spent: -sum(LedgerType.paidWithStored, LedgerType.paidBack) }
}

/** With the name of the shop, the member's number, the level, and what is stored. */
export function cardRow(card: MemberCard, state: State) {
  const { userId, mobile } = state.members.profiles.find(({ id }) => id === card.memberId)!
  const { levelName = '', preMode: premode = 0 } = levelOf(card, state) ?? {}
  const { companyName, memberSwitch, memberTakeOut } = state.shops.find(({ id }) => id === card.companyId)!
  const places = memberSwitch ? memberTakeOut : ''
  return {
    ...card,
    memberTakeOut: places,
    userId,
    mobile,
    companyName,
    levelName,
    premode,
    balance: balanceOf('stored', { userId, companyId: card.companyId }, state),
  }
}

export const memberOperations: Operations = {
  // With `delflag` 0 only a card in use is found, and refused where there is none. Without it a card in any state is, and who has none gets an empty one.
  'GET memberCompany/selectOne': {
    role: 'personal',
    answer(asked, state) {
      const { companyId, memberId, delflag } = asked.params
      const own = state.members.cards.filter(card => card.memberId === profileOf(asked, state)?.id)
      const [card] = matching(own, asked, { companyId: 'companyId', memberId: 'memberId', delflag: 'delFlag' })
      if (card && companyId && memberId) return cardRow(card, state)
      return delflag ? refuse('会员不存在') : {}
    },
  },
  'POST memberCompany/bind': {
    role: 'personal',
    answer(asked, state) {
      const { companyId, memberId } = asked.body as { companyId: number; memberId: number }
      const { cards, levels } = state.members
      if (!memberId || memberId !== profileOf(asked, state)?.id) refuse('请先注册会员')
      if (state.shops.find(({ id }) => id === companyId)?.memberFunction !== 1) refuse('该门店会员功能未开启')
      if (cards.some(card => card.companyId === companyId && card.memberId === memberId)) refuse('您已是本店会员')
      const memberLevelId = levels.find(level => level.companyId === companyId && level.isDefault)?.memberLevelId ?? 0
      const [id, createDate] = [nextId(cards), timeText(new Date())]
      cards.push({ id, memberId, companyId, memberLevelId, points: 0, delFlag: 0, createDate })
    },
  },
  // The code is good for one payment, so each request gets a new one.
  'GET memberCompany/GenMemberCode': {
    role: 'personal',
    answer(asked, state) {
      const card = usableCard(Number(asked.params.companyId), asked, state)
      if (String(card.memberId) !== asked.params.memberId) refuse('会员不存在')
      return new Whole({ msg: `6${String(card.id).padStart(4, '0')}${Date.now()}` })
    },
  },
  'POST member/memberFreeOrder/selectList': {
    role: 'personal',
    answer: (asked, state) =>
      freeOrdersOf((asked.body as { companyId: number }).companyId, asked, state).map(
        ({ id, memberRecordDto, freeOrderAmount, createDate }) => ({
          id,
          memberRecordDto,
          freeOrderAmount,
          createDate,
        }),
      ),
  },
  'GET companyMsg/selectMsgById': {
    answer: ({ params }, { shops }) => shops.find(({ id }) => String(id) === params.companyId)?.memberFunction ?? refuse('店铺不存在'),
  },
}
