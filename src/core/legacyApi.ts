import type { CompanyRecord } from '@/services/shop'
import { clsQuery, type Extra, type Pairs, type Value } from './query'
import { type OldApiResponse, postCommonRestAPI, postSignUrlClsAPI } from './requestApi'

/** Older operations, which read their parameters from the record `params` or from behind the signature. Each resolves with the body. */
async function ask<Data>(cls: string, action: string, signed: Pairs, body?: unknown, extra: Extra = '') {
  const kind = /^(product|shoppingSource)_/.test(cls) ? 'm' : 'bb'
  return (await postSignUrlClsAPI<OldApiResponse<Data>>(kind, clsQuery(cls, action, signed), extra, body)).data
}
type Fields = Readonly<Record<string, Value | undefined>>

// ---- The address book ----

export interface ShipAddressRow {
  id: number
  userId: number
  name: string
  mobile: string
  /** Province, city and county, joined by commas, and their codes likewise. */
  area: string
  areaCode: string
  address: string
  postalCode: string
  /** 1 for the one that is taken when nobody chooses. */
  selected: number
}
type NewAddress = Omit<ShipAddressRow, 'id'> & { way: Value; xcxAppId: string }

export const selectAddress = (filters: Fields & { userId: Value }) =>
  ask<ShipAddressRow[] | null>('product_address', 'selectAddress', [['userId', filters.userId]], { params: filters })

export function insertAddress(row: NewAddress) {
  const signed = (['userId', 'name', 'mobile', 'area', 'address'] as const).map(name => [name, row[name]] as const)
  return ask<unknown>('product_address', 'insertAddress', signed, undefined, { ...row })
}
/** `addressJson` is the changed row as JSON text. */
export const editAddress = (change: { userId: Value; xcxAppId: string; addressJson: string }) =>
  ask<unknown>('product_address', 'editAddress', [['userId', change.userId]], undefined, change)

export const deleteAddress = ({ id }: { id: number }) => ask<unknown>('product_address', 'deleteAddress', [['id', id]], { params: '' })

// ---- Shops and goods ----

/** Who is paid for the orders of a shop in a WeChat application. The server spells the field so. */
export const findShoppingMallSource = ({ sm_companyId, wx_appId }: { sm_companyId: number; wx_appId: string }) =>
  ask<{ soruceId?: number | string } | null>(
    'shoppingSource_shoppingSource',
    'findShoppingMallSource',
    [
      ['sm_companyId', sm_companyId],
      ['wx_appId', wx_appId],
    ],
    { params: '' },
  )

type Companies = Partial<CompanyRecord>[] | null
/** With `sort` 1 the nearest shops come first, which another operation knows. */
export async function queryCompany(filters: Fields): Promise<OldApiResponse<Companies>> {
  if (Number(filters.sort) !== 1) return ask('product_shopapply', 'QueryCompany', [], { params: filters })
  return (await postCommonRestAPI<OldApiResponse<Companies>>('', 'companyMsg/queryCompany', { params: filters })).data
}

export const querySpellfast = (filters: Fields) =>
  ask<Record<string, unknown>[] | null>('product_custservice', 'QuerySpellfast', [], { params: filters })

/** Takes the favourites as JSON text. One with `del` 1 is removed. */
export const saveFav = (favourites: string) => ask<unknown>('product_shopapply', 'SaveFav', [], new URLSearchParams({ data: favourites }))

// ---- Invitations ----

export const queryGBannerList = (filters: Fields) =>
  ask<{ dataList?: Record<string, unknown>[] } | null>('main_gbanner', 'gbannerList', [], { params: '' }, filters)

/** A poster with the code of a page on it, drawn by the server. */
export const getWXPicture = (poster: Fields & { page: string }) =>
  ask<{ imageAddress?: string } | null>('main_WXQRCode', 'getWXPicture', [['page', poster.page]], {
    params: { ...poster, page: encodeURIComponent(poster.page) },
  })

/** Whom a user has won, and what that brought him. */
export const getTGCommissionInfo = ({ userId, ...filters }: Fields & { userId: Value }) =>
  ask<{ userList?: Record<string, unknown>[]; tgCommission?: Record<string, unknown>[] } | null>(
    'redEnvelope_changePurse',
    'tgCommissionInfo',
    [['userId', userId]],
    { params: filters },
  )
