/*
 * Shows and changes what a shop has on record, which lies in two rows: one in state.shops and its
 * papers in state.papers, tied by the id of the shop. Lists of field names decide what picked lets
 * out and what changesIn lets in. Operations that ask for an account, a code or a proof by phone
 * do so before they write, because the rows are changed in place.
 */
import { PhoneProof } from '@/services/terms'
import { useCode, useProof } from '../account/login'
import type { PapersRow } from '../data/papers'
import type { ShopRow } from '../data/shops'
import { siteIn } from '../location/map/regions'
import { type Asked, onlyAtCounter, type Operation, type Operations, refuse } from '../operation'
import { endOtherSessions } from '../sessions'
import type { State } from '../state'

/**
 * Ids come as text or as numbers, so they are made numbers before the search. An unknown one ends
 * in a refusal, which spares the callers a test for a missing row.
 */
const shopOf = (id: unknown, { shops }: State) => shops.find(shop => shop.id === Number(id)) ?? refuse('店铺不存在')
export const papersOf = (id: unknown, { papers }: State) => papers.find(({ companyId }) => companyId === Number(id)) ?? refuse('店铺不存在')

/** The fields of a row that may be shown. */
const picked = <Row extends object, Name extends keyof Row>(row: Row, names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, row[name]])) as Pick<Row, Name>

/** On the shop front for everybody to see. */
export const shown = [
  'companyLogo',
  'companyName',
  'businessTime',
  'province',
  'city',
  'area',
  'companySite',
  'companyPhone',
  'lable',
  'lable2',
  'companyProfile',
] as const satisfies (keyof ShopRow)[]
/**
 * These lie with the papers, but are shown and changed together with the shop's own record.
 */
const own = ['leading', 'shop_qrcode', 'wxWithdrawClientUserId', 'alipayWithdrawClientUserId'] as const satisfies (keyof PapersRow)[]
/**
 * Shown in the same record, yet updateCompanyMsg doesn't take them: a value sent for one of them
 * is dropped. The refundPhone has an operation of its own that asks for a code.
 */
const fixed = [
  'leadingTel',
  'refundPhone',
  'setupTime',
  'typeids',
  'chainType',
  'chainPid',
  'remark',
] as const satisfies (keyof PapersRow)[]
export const places = ['shop_sign_url', 'business_place_url', 'cashier_desktop_url', 'other'] as const satisfies (keyof PapersRow)[]
/**
 * updateCompanyInfo takes the places alone and drops these, while companyMsgInfo/update takes
 * both.
 */
export const reviewed = ['license', 'hygienic_license', 'cardPositive', 'cardBack'] as const satisfies (keyof PapersRow)[]

/**
 * Here companyPhotos goes out under the name photos, which updateCompanyMsg has to turn back when
 * it saves.
 */
function companyRow(id: unknown, state: State) {
  const [shop, papers] = [shopOf(id, state), papersOf(id, state)]
  return {
    id: shop.id,
    state: shop.state,
    ...picked(shop, shown),
    lable1: '',
    photos: shop.companyPhotos,
    ...picked(papers, [...own, ...fixed]),
  }
}
/** What a shop has told in detail is a record of its own, with another id than the shop's. */
export const detailIdOf = (companyId: number) => 5000 + companyId
const detailRow = (id: unknown, state: State) => {
  const papers = papersOf(id, state)
  return { id: detailIdOf(papers.companyId), ...picked(papers, ['code', 'subjectType', ...reviewed, ...places]) }
}

/** All that the merchant himself sees. */
export const shopRecords = (id: unknown, state: State) => ({
  companyMsg: [companyRow(id, state)],
  companyMsgInfo: [detailRow(id, state)],
  guserlist: state.accounts
    .filter(({ companyId }) => companyId === Number(id))
    .map(account => picked(account, ['id', 'username', 'password'])),
})

/** What a record says of the fields that it may change. One that it leaves out stays. */
export const changesIn = <Name extends string>(record: unknown, names: readonly Name[]) => {
  // Names outside the list are dropped, null becomes an empty text and numbers become text. With
  // the names of shown, a record { city: null, state: 2 } gives { city: '' }, which empties the
  // city and leaves the state alone.
  const given = Object.entries(record as Record<string, unknown>).filter(([name]) => (names as readonly string[]).includes(name))
  return Object.fromEntries(given.map(([name, value]) => [name, String(value ?? '')])) as Partial<Record<Name, string>>
}

/** Where a shop's money is paid, and what the phone of the shop has to be proven for before that changes. */
const payees = [
  ['wxWithdrawClientUserId', PhoneProof.wechat],
  ['alipayWithdrawClientUserId', PhoneProof.alipay],
] as const

/** These go out in the name of the merchant's account. */
function checkAccount(companyId: number, { params: { username, password } }: Asked, { accounts }: State) {
  // A wrong password and a right one for another shop end in the same refusal: without a match
  // companyId is undefined, which differs from any shop's. An id that is no number becomes NaN and
  // is refused too.
  const account = accounts.find(account => account.username === username && account.password === password)
  if (account?.companyId !== companyId) refuse('账号或密码错误')
}
const inName: Omit<Operation, 'answer'> = {
  role: 'personal',
  signed: ['userId', 'username', 'password', 'appId', 'timestamp'],
}

export const shopRecordOperations: Operations = {
  'main_companyMsgInfo/companyMsgInfoList': {
    shop: 'companyId',
    signed: ['companyId', 'appId', 'timestamp'],
    answer: ({ params }, state) => [detailRow(params.companyId, state)],
  },
  'main_companyMsg/updateCompanyMsg': {
    ...inName,
    shop: 'id',
    answer(asked, state) {
      const { id } = asked.params
      checkAccount(Number(id), asked, state)
      // The photos are taken out of the changes, since the row knows them as companyPhotos and
      // would otherwise get a second field.
      const { photos: companyPhotos, ...changes } = changesIn(asked.body, [...shown, 'photos'])
      if (changes.companyName?.trim() === '') refuse('商家名称不能为空！')
      const shop = shopOf(id, state)
      const papers = papersOf(id, state)
      const ownChanges = changesIn(asked.body, own)
      // A payee that is left out or sent unchanged needs no proof; a new or emptied one does, and
      // if both change, each asks for its own. This must run before the papers are written, as
      // afterwards no difference could be seen.
      for (const [payee, purpose] of payees)
        if ((ownChanges[payee] ?? papers[payee]) !== papers[payee]) useProof(papers.leadingTel, purpose, asked, state)
      const { city = shop.city, area = shop.area } = changes
      // The position follows the city and area. They are compared before the changes are assigned,
      // because the row would then already hold the new names and the position would stay at the
      // old place.
      if (city !== shop.city || area !== shop.area) {
        const { lng: longitude, lat: latitude } = siteIn(city, area, state.shops)
        Object.assign(shop, { longitude, latitude })
      }
      // Object.assign passes over false, so photos that were left out stay as they are, while
      // photos sent as null have become an empty text and are cleared.
      Object.assign(shop, changes, companyPhotos !== undefined && { companyPhotos })
      Object.assign(papers, ownChanges)
      // It says what was saved, and nothing of what the record holds besides.
      return { dataModel: { id: Number(id), ...changes, ...ownChanges } }
    },
  },
  'main_companyMsgInfo/updateCompanyInfo': {
    ...inName,
    answer(asked, state) {
      const { id } = asked.params
      // The id asked for is that of the detail record: 5012 finds the papers of shop 12. As no
      // shop is named for this operation, onlyAtCounter checks whose papers were found.
      const papers = state.papers.find(({ companyId }) => detailIdOf(companyId) === Number(id)) ?? refuse('店铺不存在')
      onlyAtCounter(papers.companyId, asked)
      checkAccount(papers.companyId, asked, state)
      Object.assign(papers, changesIn(asked.body, places))
      return { dataModel: detailRow(papers.companyId, state) }
    },
  },
  // The papers themselves change with an application for payments, which is reviewed as well.
  'POST companyMsgInfo/update': {
    shop: 'companyId',
    answer({ body }, state) {
      Object.assign(papersOf((body as PapersRow).companyId, state), changesIn(body, [...reviewed, ...places]))
    },
  },
  'POST companyMsg/updateRefundPhone': {
    shop: 'companyId',
    answer({ body }, state) {
      const { companyId, leadingTel, code, refundPhone } = body as Record<string, string>
      const papers = papersOf(companyId, state)
      if (papers.leadingTel !== leadingTel) refuse('商户绑定手机号不正确！')
      // Eleven digits beginning with 13 to 19. Both numbers are checked before the code is used,
      // so a mistyped one doesn't get as far as the code.
      if (!/^1[3-9]\d{9}$/.test(refundPhone)) refuse('退款手机号不正确！')
      useCode(leadingTel, code, state)
      papers.refundPhone = refundPhone
    },
  },
  'main_guser/saveGuser': {
    role: 'personal',
    signed: ['username', 'ypassword', 'newpassword', 'appId', 'timestamp'],
    answer(asked, state) {
      const { username, ypassword, newpassword = '' } = asked.params
      const account =
        state.accounts.find(account => account.username === username && account.password === ypassword) ?? refuse('原密码不正确')
      onlyAtCounter(account.companyId, asked)
      // The new password has to come as 32 small hexadecimal digits; plain words, capitals or a
      // missing value are refused. The proof by phone is asked for last, after the old password,
      // the shop and this form have passed.
      if (!/^[\da-f]{32}$/.test(newpassword)) refuse('新密码不正确')
      useProof(papersOf(account.companyId, state).leadingTel, PhoneProof.password, asked, state)
      account.password = newpassword
      endOtherSessions(account.id, asked, state)
    },
  },
}
