import type { Role } from '@/core/requestClient'
import type { Session } from './rows/session'
import type { State } from './state'

/** What a handler sees of a request. */
export interface Asked {
  /**
   * The parameters of the address, decoded, with the named parts of its path and the filters that older operations send in the body.
   * Of a name sent twice the first counts: it is the signed one.
   */
  params: Record<string, string | undefined>
  /** The record that came as JSON, or the fields of the form. */
  body: unknown
  /** 0 for a guest. */
  userId: number
  /** Nobody is logged in on the phone. Who has a session that has ended is no guest: he still takes himself for logged in. */
  isGuest?: boolean
  /** The role in which the client asks. Whether it may is checked apart from that. */
  channel: Role
  /** The shop that a merchant has logged in to on the same phone: what a user does there he does from behind its counter. */
  shopId?: number
  /** That merchant's session. "over": the phone still has one that has ended. */
  counter?: Session | 'over'
  /** The platform's operator: he sees into every shop, but only by what is `forOperators`. */
  isOperator?: boolean
  /** Where the phone has reached the server, for links that are opened elsewhere. */
  site?: string
  /** How many rows a list is to pretend to have, 0 for its own. */
  rows: number
  /** WeChat and Alipay take part, played by a test. */
  hasProviders?: boolean
  /** Instant draws are still going on. */
  isDrawing?: boolean
  /** The money of a refund can't go back. */
  isRefundFailing?: boolean
}

export interface Operation {
  /** What the signature covers behind class and action, in its order; `appId` and `timestamp` when nothing is said. A name with "?" may be missing. */
  signed?: string[]
  /** Whose session the operation needs. */
  role?: Role
  /** Guests may ask it, too. */
  forGuests?: boolean
  /** The parameter that names a user: he alone gets an answer. With "?" there is one for everybody, too, if it names nobody. */
  owner?: string
  /** The parameter, or the field of the record that was sent, that names a shop: only who has a right there gets an answer. */
  shop?: string
  /** The platform's operators may ask it, too, each in his own session. */
  forOperators?: boolean
  /** Gives the `data` of the answer. */
  answer: (asked: Asked, state: State) => unknown
}
/** By "class/action" in the query protocol, by "METHOD path" in the REST protocol, where ":id" in the path becomes a parameter. */
export type Operations = Record<string, Operation>

/** An answer that has more to say than its `data`. */
export class Whole {
  constructor(
    readonly body: object,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** A refusal that the client can show. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 200,
    /** Whose session has ended, where it is another one than that of the request. */
    readonly role?: Role,
  ) {
    super(message)
  }
}
export function refuse(message: string, status?: number): never {
  throw new Refusal(message, status)
}

/** Refuses everybody but the user to whom something belongs. */
export function onlyFor(owner: unknown, { userId }: Pick<Asked, 'userId'>) {
  if (!userId) refuse('登录已过期', 401)
  if (String(owner) !== String(userId)) refuse('只能查看自己的信息')
}

/** What others see of somebody's number. */
export const maskedMobile = (mobile = '') => mobile.replace(/^(\d{3})\d{4}/, '$1****')

/** A merchant whose session has ended hears that, where he would be told that something isn't his. */
export function checkCounter({ counter }: Asked) {
  if (counter === 'over') throw new Refusal('登录已过期', 401, 'merchant')
}
/** The shop whose merchant is logged in on the phone. Without one the request is refused. */
export function shopAtCounter(asked: Asked): number {
  checkCounter(asked)
  return asked.shopId ?? refuse('无权管理该店铺')
}
/** Refuses everybody but the merchant of a shop and the platform's operators. */
export function onlyAtCounter(companyId: unknown, asked: Asked) {
  if (!asked.isOperator && Number(companyId) !== shopAtCounter(asked)) refuse('无权管理该店铺')
}
