import { clsCall, dataOf, notRefused, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { accMul, roundToDecimals } from '@/core/money'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr } from '@/core/values'
import { levelOf, type MemberLevel, yuanOf } from '../member/member'
import { fields, type ListBody, listOf, type RawRow, rowsOf } from '../rows'

// What a shop lays down for its members. Like all about members it travels in cents and tenths, and is yuan and 8.5 here.

const centsOf = (yuan: number) => accMul(roundToDecimals(yuan, 2), 100)

/** What the server has to say of a step that was made. */
const done = dataOf<unknown>()

// ---- Levels ----

export const getMemberLevelList = restCall('getMemberLevelList', {
  path: 'member/level/list',
  label: '获取会员等级列表',
  success: notRefused,
  answer: ({ rows }: { rows?: RawRow[] | null }) => listOf(rows).map(levelOf),
})

const levelBody = ({ memberLevelId, ...level }: MemberLevel) => ({
  ...level,
  ...(memberLevelId > 0 && { memberLevelId }),
  requiredAmount: centsOf(level.requiredAmount),
  discount: accMul(roundToDecimals(level.discount, 2), 10),
})
type LevelBody = ReturnType<typeof levelBody>
const insertLevel = restCall('addMemberLevel', {
  path: 'member/level',
  label: '添加会员等级',
  record: sent<LevelBody>(),
  answer: done,
})
const changeLevel = restCall('updateMemberLevel', {
  path: 'member/level',
  method: 'PUT',
  label: '修改会员等级',
  record: sent<LevelBody>(),
  answer: done,
})
export const addMemberLevel = ownCall('addMemberLevel', (level: MemberLevel) => ask(insertLevel, levelBody(level)))
export const updateMemberLevel = ownCall('updateMemberLevel', (level: MemberLevel) => ask(changeLevel, levelBody(level)))
export const delMemberLevel = restCall('delMemberLevel', {
  path: 'member/level/{levelId}',
  method: 'DELETE',
  label: '删除会员等级',
  answer: done,
})

// ---- Points, and what is given for a recharge ----

/** What a shop gives for the recharge of `payAmount`: an amount (`type` 0), or one order up to it (`type` 1). */
export type MemberRuleItem = ReturnType<typeof ruleItemOf>
const ruleItemOf = (row: RawRow) => ({
  ...fields(row, ['id', 'type', 'delFlag'], getDBColInt),
  payAmount: yuanOf(row.payAmount),
  giveAmount: yuanOf(getDBColInt(row.type) === 1 ? row.freeOrderAmount : row.giveAmount),
})
const ruleItemBody = ({ id, type, delFlag, payAmount, giveAmount }: MemberRuleItem) => ({
  id,
  type,
  delFlag,
  freeOrderDay: 0,
  payAmount: centsOf(payAmount),
  giveAmount: type === 1 ? 0 : centsOf(giveAmount),
  freeOrderAmount: type === 1 ? centsOf(giveAmount) : 0,
})

/** `payIntegral` points for each `payAmount` that is recharged, `consumptionIntegral` for each `consumptionAmount` that is spent. */
export type MemberRule = ReturnType<typeof ruleOf>
const ruleOf = (row: RawRow) => ({
  ...fields(row, ['id', 'companyId', 'type', 'lottery', 'payIntegral', 'consumptionIntegral', 'delFlag'], getDBColInt),
  ...fields(row, ['payAmount', 'consumptionAmount'], yuanOf),
  /** Where points are earned, as numbers joined by commas. */
  takeOut: getDBColStr(row.takeOut),
  list: listOf(row.list).map(ruleItemOf),
})
/** Of a shop that has none the server may say so by a refusal. */
export const getMemberPointRule = restCall('getMemberPointRule', {
  path: 'member/memberRule/selectByCompanyId',
  label: '获取会员积分规则',
  answer: ({ data }: { data: RawRow | null }) => data && ruleOf(data),
})

const ruleBody = (rule: MemberRule) => ({
  ...rule,
  payAmount: centsOf(rule.payAmount),
  consumptionAmount: centsOf(rule.consumptionAmount),
  list: rule.list.filter(({ payAmount }) => payAmount > 0).map(ruleItemBody),
})
const ruleCall = (path: 'save' | 'update') =>
  restCall('saveMemberPointRule', {
    path: `member/memberRule/${path}`,
    label: '保存会员功能设置',
    record: sent<ReturnType<typeof ruleBody>>(),
    answer: done,
  })
const insertRule = /* @__PURE__ */ ruleCall('save')
const changeRule = /* @__PURE__ */ ruleCall('update')
export const saveMemberPointRule = ownCall('saveMemberPointRule', (rule: MemberRule) =>
  ask(rule.id > 0 ? changeRule : insertRule, ruleBody(rule)),
)

// ---- The switch, and the shop's members ----

/** Whether a shop has members (`memberSwitch` 1), where that counts, and the picture of the code by which customers become one. */
export type MemberSettings = ReturnType<typeof settingsOf>
const settingsOf = (row: RawRow) => ({
  ...fields(row, ['id', 'memberSwitch'], getDBColInt),
  /** 0 at the shop, 1 take-away, 2 the till, joined by commas. */
  memberTakeOut: getDBColStr(row.memberTakeOut),
  memberQrCode: getSysImgUrl(getDBColStr(row.memberQrCode)),
})
/** Of the shop `Id`. */
export const getNewCompanyList = clsCall('getNewCompanyList', {
  cls: 'product_shopapply',
  action: 'QueryCompany',
  label: '获取公司列表',
  paging: 'pSize',
  answer: (body: ListBody) => rowsOf(body).map(settingsOf),
})
const changeSettings = restCall('saveMemberSwitch', {
  path: 'member/companyMemberSwitch/update',
  label: '保存会员功能设置',
  record: sent<MemberSettings>(),
  answer: done,
})
export const saveMemberSwitch = ownCall('saveMemberSwitch', (settings: MemberSettings) =>
  ask(changeSettings, { ...settings, memberQrCode: getSysRelativeImgUrl(settings.memberQrCode) }),
)
/** How many there are (`all`), and how many joined today (`now`). */
export const getShopVipCount = restCall('getShopVipCount', {
  path: 'memberCompany/QueryVipCnt',
  label: '获取店铺会员数量',
  answer: ({ data }: { data: RawRow | null }) => fields(data ?? {}, ['all', 'now'], getDBColInt),
})
/** Freezes a member (`delFlag` 2), or takes him back (0). */
export const updateShopMemberFlag = restCall('updateShopMemberFlag', {
  path: 'memberCompany/updateflag',
  method: 'PUT',
  label: '修改店铺会员信息',
  record: sent<{ companyId: number; memberId: number; delFlag: 0 | 2 }>(),
  answer: done,
})
export const updateShopMemberLevel = restCall('updateShopMemberLevel', {
  path: 'memberCompany/updatelevel',
  method: 'PUT',
  label: '修改店铺会员级别',
  record: sent<{ companyId: number; memberId: number; memberLevelId: number }>(),
  answer: done,
})
