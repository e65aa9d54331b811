/*
 * Takes in a user's application for a shop, decides on it and, once it is accepted, turns it into
 * a shop. An entry starts with state 0, and decideEntry sets it to 1 or 2. Until it is accepted,
 * its applicant may send it again, and while it is undecided he may withdraw it, which sets 4.
 * openShop adds a shop, its papers and a login to the state, all tied together by the entry's id,
 * which becomes the shop's.
 */
import type { CompanyAllInfo } from '@/services/merchant/shopRecords'
import { type PapersRow, papersOf } from '../data/papers'
import { platformId, shopRow, type ShopRow } from '../data/shops'
import { matching, nextId, paged, sorted } from '../lists'
import { siteIn } from '../location/map/regions'
import { type Asked, onlyAtCounter, onlyFor, type Operations, refuse } from '../operation'
import { type EntryRow, type Fields, onDesk } from '../rows/applications'
import type { State } from '../state'
import { changesIn, detailIdOf, places, reviewed, shopRecords, shown } from './shopRecords'

// A user applies for a shop. Once the platform has agreed, it is there, and he can log in to its back office.

const textOf = (value: unknown) => String(value ?? '').trim()

// ---- Opening the shop ----

export function openShop({ id: companyId, companyMsg, companyMsgInfo, guser }: EntryRow, state: State) {
  const [city, area] = [textOf(companyMsg.city), textOf(companyMsg.area)]
  const { lng, lat } = siteIn(city, area, state.shops)
  const texts = { name: '', tags: '', about: '', picture: '', site: '', hours: '' }
  // Later values win: defaults first, then what the applicant has sent, then the fields that need
  // converting. parseInt takes the first number of typeids, '12,3' giving 12.
  const shop: ShopRow = {
    ...shopRow({ ...texts, city, area, at: [lng, lat], line: '简餐快餐', sold: 0, memberFunction: 0, delivers: true }, companyId - 101),
    ...changesIn(companyMsg, shown),
    typeId: parseInt(textOf(companyMsg.typeids)),
    companyPhotos: textOf(companyMsg.photos),
    // Nobody can pay there before it has an account for payments.
    business: 3,
    ysMerchantApplyStatus: -1,
  }
  state.shops.push(shop)
  const papers: PapersRow = {
    ...papersOf(shop),
    ...changesIn(companyMsg, ['leading', 'leadingTel', 'setupTime', 'typeids']),
    ...changesIn(companyMsgInfo, ['code', ...reviewed, ...places]),
    chainType: Number(companyMsg.chainType),
    chainPid: Number(companyMsg.chainPid),
    subjectType: Number(companyMsgInfo.subjectType),
    bankName: '',
    bankAccount: '',
  }
  state.papers.push(papers)
  // The mobile comes from the papers, so these have to be built first.
  const login = { username: textOf(guser.username), password: textOf(guser.password), mobile: papers.leadingTel }
  state.accounts.push({ id: 7000 + companyId, role: 'merchant', companyId, ...login })
}

export function decideEntry(entry: EntryRow, state: State) {
  // textOf trims, so blanks around the code do no harm, while small letters or 17 signs lead to
  // state 2.
  const isRight = /^[\dA-Z]{18}$/.test(textOf(entry.companyMsgInfo.code))
  Object.assign(entry, isRight ? { state: 1, remark: '' } : { state: 2, remark: '统一社会信用代码应为18位，请按营业执照填写后重新提交' })
  if (!isRight) return
  // openShop copies the password into the account, so it has to run before the entry's own copy is
  // emptied.
  openShop(entry, state)
  // From now on it lets somebody in, so the application no longer tells it.
  entry.guser = { ...entry.guser, password: '' }
}

// ---- The applicant's own view ----

/** A user's applications, and the shops that have come of them. */
export function ownEntries(asked: Asked, { entries, shops }: State) {
  onlyFor(asked.params.userId, asked)
  // Names shift here: the stored chainType goes out as chainSwitch, and the new chainType tells
  // whether there is a chainPid, '105' giving 1 and '0' giving 0. Until the shop exists, business
  // is 3.
  const rows = entries
    .filter(({ userId }) => userId === asked.userId)
    .map(({ id, state, companyMsg: { companyName, companyLogo, chainType, chainPid } }) => ({
      id,
      pid: platformId,
      state,
      companyName,
      companyLogo,
      business: shops.find(shop => shop.id === id)?.business ?? 3,
      // The first shop of a chain leads it.
      chainSwitch: Number(chainType),
      chainType: Number(Number(chainPid) > 0),
    }))
  const fitting = matching(rows, asked, {
    id: 'id',
    pid: 'pid',
    state: 'state',
    business: 'business',
    chainSwitch: 'chainSwitch',
    chainType: 'chainType',
  })
  return paged(sorted(fitting, asked, 'id'), asked)
}

const entryFor = (id: unknown, { userId }: Asked, { entries }: State) =>
  entries.find(entry => entry.id === Number(id) && entry.userId === userId) ?? refuse('没有这份入驻申请')

export const entryOperations: Operations = {
  // The merchant of a shop gets its record, its applicant what he has sent.
  'main_companyMsg/companyMsgList': {
    role: 'personal',
    answer(asked, state) {
      const { id } = asked.params
      const entry = state.entries.find(entry => entry.id === Number(id) && entry.userId === asked.userId)
      // Whoever is logged in at the shop itself gets its record, even if the entry is his own.
      if (!entry || entry.id === asked.shopId) {
        onlyAtCounter(id, asked)
        return shopRecords(id, state)
      }
      const { state: decision, remark, companyMsg, companyMsgInfo, guser } = entry
      return { companyMsg: [{ ...companyMsg, state: decision, remark }], companyMsgInfo: [companyMsgInfo], guserlist: [guser] }
    },
  },
  'main_companyMsg/addorUpdateCompanyMsg': {
    role: 'personal',
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer(asked, state) {
      const { companyMsg, companyMsgInfo, guser } = asked.body as CompanyAllInfo as Record<keyof CompanyAllInfo, Fields>
      const known = Number(companyMsg.id) > 0 ? entryFor(companyMsg.id, asked, state) : undefined
      if (known?.state === 1) refuse('该店铺已通过审核，请在商家后台修改资料')
      // An entry's id becomes the shop's, so both lists count: an open entry 106 has to keep 106
      // from being given out again.
      const id = known?.id ?? nextId([...state.shops, ...state.entries])
      if (!textOf(companyMsg.companyName)) refuse('商家名称不能为空！')
      if (!textOf(guser.username) || !/^[\da-f]{32}$/.test(textOf(guser.password))) refuse('商家后台登录名或密码不正确')
      // Names are taken by open entries as well as by accounts. Rows with the entry's own id are
      // passed over, so it may be sent again with the same name.
      const logins = [...state.accounts, ...state.entries.map(({ id: companyId, guser }) => ({ companyId, username: guser.username }))]
      if (logins.some(({ companyId, username }) => companyId !== id && username === guser.username)) refuse('商家后台登录名已被使用')
      // Ids in the request are overwritten by those that belong to this entry.
      const sent = {
        companyMsg: { ...companyMsg, id },
        companyMsgInfo: { ...companyMsgInfo, id: detailIdOf(id) },
        guser: { ...guser, id: 7000 + id },
      }
      // Sending again starts over with state 0 and no remark. Assigned into the known row, it adds
      // no second entry.
      const entry: EntryRow = { id, userId: asked.userId, state: 0, remark: '', ...sent, ...onDesk() }
      if (known) Object.assign(known, entry)
      else state.entries.push(entry)
      return { id }
    },
  },
  'main_companyMsg/updateStateById': {
    role: 'personal',
    answer(asked, state) {
      const entry = entryFor(asked.params.id, asked, state)
      if (asked.params.state !== '4') refuse('只能撤销申请')
      // State 4 is let through, so withdrawing twice gives no error.
      if (![0, 4].includes(entry.state)) refuse('该申请已审核完成，不能撤销')
      Object.assign(entry, { state: 4, dueAt: 0 })
    },
  },
}
