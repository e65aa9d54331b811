import type { RouteParams } from 'vue-router'
import type { EntryParameters } from '@/core/urls'
import { fields, getDBColInt, getDBColStr, idOf } from '@/core/values'

const wholes = [
  'gid', // The group buy. Without one the product is found by `pid`, with `num` and `cmid`.
  'sid', // The period.
  'num', // Buyers in a period.
  'cmid', // The shop.
  'lp', // How the user came, see `Arrival`.
  'mbid', // The commander whose case it is.
  'gwhs', // 1: from the commander's own pages, which show a full period too.
  'gwn', // 1: the case was just opened.
  'isast', // 1: a group buy that has not begun counts too.
  'hgw', // 1: the period had buyers when its link was shared.
  'lottery',
  'sm', // How the purchase goes on after a share.
  'status', // 1: that share was made.
  'suid', // Who shared the link …
  'lsuid', // … unless another page has led here: then `suid` is the user himself, and this says who shared.
  'car', // 1: from a cart, with the specification `sdid`.
  'taw',
  'ts', // 1: the shop has tables.
  'ispc', // 1: it counts who eats.
] as const
const texts = [
  'slid', // The labels that a cart's line has, joined by commas.
  'tbn', // The table.
  'ino', // The code by which the shop was recommended.
] as const

/** What the link to a product says. */
export type Entry = ReturnType<typeof readEntry>
export function readEntry(params: EntryParameters) {
  const said = { ...fields(params, wholes, getDBColInt), ...fields(params, texts, getDBColStr), ...fields(params, ['pid', 'sdid'], idOf) }
  return {
    curGId: said.gid,
    curSid: said.sid,
    curProductId: said.pid,
    curType: params.tp === undefined ? -1 : getDBColInt(params.tp),
    curGWNum: said.num,
    curCompanyId: said.cmid,
    loginType: said.lp,
    curMbId: said.mbid,
    sGWHTag: said.gwhs,
    gwNewCreated: said.gwn,
    isGetAllStat: said.isast,
    sharehgw: said.hgw,
    lottery: said.lottery,
    /** 1 buys at once, 0 in a group. */
    sellMode: said.sm,
    hasShared: said.status === 1,
    shareUserId: said.lsuid || said.suid,
    /** 1 when a cart has opened the page, 0 when it was not meant for a cart. */
    srcCarTag: said.car,
    selSCDid: said.sdid,
    selSCLid: said.slid,
    /** 0 in the shop, 1 take-away. */
    selTAWType: said.taw,
    curTableNo: said.tbn,
    tableSwitch: said.ts,
    isSetPersonCnt: said.ispc,
    shopInvCode: said.ino,
  }
}

/** What is on the page now, as an entry by which it can be opened again. */
export function entryOf(page: Entry): Entry {
  const names = Object.keys(readEntry({})) as (keyof Entry)[]
  return Object.fromEntries(names.map(name => [name, page[name]])) as Entry
}

/** A path can name the group buy, as in /spxiangq/123. The query counts for more. */
export const withPath = (params: EntryParameters, { gid }: RouteParams): EntryParameters =>
  params.gid || params.pid || !gid ? params : { ...params, gid: String(gid) }
