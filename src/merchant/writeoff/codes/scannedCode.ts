import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { decoded, getPathQuerybyHashUrl, getUrlParamValue, isOurAddress, parametersOf } from '@/core/urls'
import { getDBColInt } from '@/core/values'
import { urlOf } from '@/platform/outside'

/** Whose codes are scanned: of a lottery, of what a merchant hands over, of a shop that somebody wants to promote. Any other link of ours is followed. */
export const scanTypes = { lottery: 1, writeOff: 2, shop: 3 }

/** Where a scanned code leads. `code` is the one that a merchant hands over by. */
interface Lead {
  path: string
  query: LocationQueryRaw
  code?: string
}

const addressIn = (text: string) => (/^\s*https?:\/\//i.test(text) ? urlOf(text) : undefined)

export function leadOf(scanType: number, text: string, entry: LocationQuery): Lead | undefined {
  const address = addressIn(text)
  const link = address && isOurAddress(address.href) ? getPathQuerybyHashUrl(address.href) : undefined
  const params = link && parametersOf(link.query)

  if (scanType === scanTypes.lottery) return { path: '/lotteryList', query: { ...entry, ...lotteryCode(text) } }
  if (scanType === scanTypes.shop) return { path: '/shopPublicizeReg', query: { cid: getDBColInt(params ? params.id : text) } }
  if (scanType === scanTypes.writeOff) return address && !params ? undefined : toHandOver(params ?? { oid: text })
  if (!link || !params) return undefined
  return getDBColInt(params.mutag) === 17 ? toHandOver(params) : { path: link.path || '/', query: link.query }
}

function toHandOver({ oid, pno }: Record<string, string>): Lead | undefined {
  const code = oid?.trim() || pno?.trim()
  return code ? { path: '/writeoff', query: { oid: code }, code } : undefined
}

/** Lottery codes can stand in the links of other sites, too. */
const lotteryCode = (text: string) => ({
  qrCode: decoded(getUrlParamValue(text, 'cd')),
  qrCodeType: 0,
  curProductTypeID: getDBColInt(getUrlParamValue(text, 'tid')),
  curProductTypeName: '',
})

// ---- From the scanner to the counter ----

let scanned: string | undefined
/** Tells that this code was held before the merchant's own scanner. A link could only claim it. */
export const rememberScan = (code?: string) => void (scanned = code)
/** Whether a code was scanned just now. It counts once. */
export function wasScanned(code: string): boolean {
  const isScanned = code === scanned
  scanned = undefined
  return isScanned
}
