import type { RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import type { CompanyRecord } from './shop'

/** A product whose buyers take part in a draw, with its open period. */
export interface HotProductRow {
  id: number
  sid: number
  gid: number
  photos: string
  productName: string
  ccnt: number
  spellGroupPrice: number
  type: number
  /** 1: the first buyer can eat for nothing. */
  receiveUser: number
  /** 3: the reward is shopping coins, otherwise money. */
  mark: number
  allCouponMoney: number
  /** Kilometres to its shop, when the user's place is known. */
  number: number
  totalNum: number
  periods: number
  /** 5: the period is not told. */
  recommend: number
  /** Joined by commas, at times with HTML around them. */
  label: string
}

type Place = { lat: number; lon: number }
type GroupQuery = Partial<Place> & { mark: number; pageIndex: number; pageSize: number; city: string }

export const queryOfflineProduct = (params?: Place) =>
  requestClient<RestResponse<Partial<HotProductRow>[] | null>>({ url: 'spell/product/offline/product', method: 'GET', params })

/** Shops with the goods that are bought in groups there. */
export const queryProductGroup = (params: GroupQuery) =>
  // The server knows this one by two slashes.
  requestClient<RestResponse<Partial<CompanyRecord>[] | null>>({ url: 'spell//product/product/group', method: 'GET', params })
