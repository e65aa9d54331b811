/*
 * Checks how writeOffCodeOf tells a pay number from a gift's order and brings typed or printed
 * text into one form. Text without a usable number gives undefined.
 */
import { expect, test } from 'vitest'
import { settings } from '@/settings'
import { writeOffCodeOf } from './writeOffCode'

/**
 * The prefix depends on the deployment, so serverRoot is set for the call. The settings object is
 * shared, and gets its old value back afterwards.
 */
const asPublic = (text: string) => {
  const { serverRoot } = settings
  Object.assign(settings, { serverRoot: `https://${settings.normalDomain}/` })
  const code = writeOffCodeOf(text)
  Object.assign(settings, { serverRoot })
  return code
}

// Bare digits are told apart by length: twelve get BU, thirteen get U.
test.each([
  ['a pay number', 'U20260527161136423', { payNo: 'U20260527161136423' }],
  ['one of another deployment is looked up in this one', 'T20260526102314318', { payNo: 'U20260526102314318' }],
  ['twelve digits are a short number', '202605271611', { payNo: 'BU202605271611' }],
  ['thirteen are a whole one', '2026052716113', { payNo: 'U2026052716113' }],
  ['a long number that calls itself a short one', 'bu20260527161136423', { payNo: 'BU20260527161136423' }],
  ['blanks as they are printed', ' U2026 0527 1611 3642 3 ', { payNo: 'U20260527161136423' }],
  ['a gift', 'a1001-b305', { orderId: '1001' }],
  ['letters alone', 'abc', undefined],
  ['a dash alone', '-', undefined],
  ['nothing', ' ', undefined],
])('%s', (_, text, code) => expect(asPublic(text)).toEqual(code))
