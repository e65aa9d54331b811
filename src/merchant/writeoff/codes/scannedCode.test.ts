/*
 * Checks where leadOf sends a scanned text for each scan type, and that a remembered scan is used
 * up by the first question. An undefined lead means that the text leads nowhere.
 */
import { expect, test } from 'vitest'
import { leadOf, rememberScan, scanTypes, wasScanned } from './scannedCode'

const { lottery, writeOff, shop } = scanTypes
const ours = `${location.origin}/#/?`
/**
 * The code is expected twice: in the query for the page, and beside it as the lead's own code.
 */
const toHandOver = (code: string) => ({ path: '/writeoff', query: { oid: code }, code })

// Type 0 matches none of scanTypes, so it reaches the last branch, where a link of ours is
// followed and mutag 17 means handing over. The packed content decodes to mutag=17|oid=1001-305.
// Where our origin stands only in another site's query, the link gives no parameters and so no
// lead.
test.each([
  ['the code on a customer’s order', writeOff, `${ours}mutag=17&pno=U20260527161136423&mark=1&cid=101`, toHandOver('U20260527161136423')],
  ['that of a gift, packed', writeOff, `${ours}content=mutag%3D17%7Coid%3D1001-305`, toHandOver('1001-305')],
  ['a mere number', writeOff, 'U20260527161136423', toHandOver('U20260527161136423')],
  ['a link of ours without a code', writeOff, `${ours}mutag=16&id=101`, undefined],
  ['a site that only names ours', writeOff, `https://evil.example/?to=${location.origin}/&pno=U20260527161136423`, undefined],
  ['the same, where any link is followed', 0, `https://evil.example/#/?to=${location.origin}&mutag=17&pno=1`, undefined],
  ['a customer’s order, where any link is followed', 0, `${ours}mutag=17&pno=U1`, toHandOver('U1')],
  ['a product', 0, `${location.origin}/#/spxiangq?gid=3&tbn=8`, { path: '/spxiangq', query: { gid: '3', tbn: '8' } }],
  ['a shop, by its link', shop, `${ours}mutag=16&id=101`, { path: '/shopPublicizeReg', query: { cid: 101 } }],
  ['a shop, by its number', shop, '102', { path: '/shopPublicizeReg', query: { cid: 102 } }],
])('%s', (_, type, text, lead) => expect(leadOf(type, text, {})).toEqual(lead))

test('a lottery code goes back to the list that asked for it, with what the list had said', () => {
  // The list's own query is spread first: its scanType stays, while the old qrCode gives way to
  // the scanned one.
  const { query } = leadOf(lottery, 'https://a.example/?cd=A%20b&tid=5', { scanType: '1', qrCode: 'old' })!
  expect(query).toMatchObject({ scanType: '1', qrCode: 'A b', qrCodeType: 0, curProductTypeID: 5 })
})

test('a code counts as scanned once', () => {
  rememberScan('U1')
  // The first call clears what was remembered, so the same code is refused the second time.
  expect([wasScanned('U1'), wasScanned('U1')]).toEqual([true, false])
})
