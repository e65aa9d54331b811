/*
 * Checks the application's reckoning without a page: how complete it is, what is sent, which
 * version counts after loading, and how faults and the settlement account are worked out. Most
 * tests take an application that `whole` has filled in and then spoil or change only the field
 * they are about. Loading is the one part that needs the fake server.
 */
import { expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { fakeServer } from '@/testing/fakeServer'
import { allPercent, isSet, loadYsApplication, submittedOf, type YsDraft, type YsSection } from './application'
import { busFault, crpFault, custFault, isYSValidPeriod, stlFault } from './faults'
import { changed, partsOf, settlementOf } from './settlement'

/** All that a section could want. */
function whole(mercType: number, settleType: string) {
  const application = MerchantApi.newYSMerchantApply(7)
  const { custInfo, crpInfo, busInfo, stlAccInfo, imgInfo } = application
  // Only empty strings are filled, so values that a new application brings along stay as they are.
  for (const part of [custInfo, crpInfo, busInfo, stlAccInfo, imgInfo] as Record<string, unknown>[])
    for (const field of Object.keys(part)) if (part[field] === '') part[field] = 'x'
  Object.assign(custInfo, { mercType })
  // Set after the filling, so that an empty `settleType` stays empty and is not turned into 'x'.
  Object.assign(stlAccInfo, { settleType })
  return application
}

// Each case empties the listed fields and expects the share of sections still complete. With five
// sections one gap leaves 4 of 5, which is 80; with four it leaves 3 of 4, which is 75.
test.each<[string, number, string, [YsSection, string][], number]>([
  ['a company', 4, 'public', [], 100],
  ['an account of the company is proved by its licence alone', 4, 'public', [['imgInfo', 'cardFrontUrl']], 100],
  ['a district is not needed', 3, 'private_crp', [['busInfo', 'busAreaCode']], 100],
  ['somebody else needs a letter', 3, 'private_noncrp', [['imgInfo', 'authLetterUrl']], 80],
  ['without a type no account is one', 3, '', [], 80],
  ['without a licence four sections count', 2, 'private_crp', [['busInfo', 'busLicNo']], 100],
  ['and the place of business belongs to the first', 2, 'private_crp', [['busInfo', 'busAddr']], 75],
  ['and a lease to the photos', 2, 'private_crp', [['imgInfo', 'evidenceUrl']], 75],
])('%s', (_, mercType, settleType, missing, percent) => {
  const application = whole(mercType, settleType)
  for (const [part, field] of missing) Object.assign(application[part], { [field]: '' })
  expect(allPercent(application)).toBe(percent)
})

test('the identity card that the shop shows now is sent, or else the one that was sent before', () => {
  const papers = { busLicenseSrc: '', legalIDFrontSrc: 'new', legalIDBackSrc: '' }
  const { imgInfo } = submittedOf({ application: whole(4, 'public'), papers, stored: '' })
  // The front comes from the shop's papers. They have no back, so the 'x' that `whole` put into
  // the application stays.
  expect(imgInfo).toMatchObject({ crpFrontUrl: 'new', crpBackUrl: 'x' })
})

test.each<[string, object, (number | string)[] | undefined]>([
  ['a server that refuses to tell of one that is not there', { code: 601, msg: '还没有进件申请', data: null }, [7, 'typed']],
  ['one that tells nothing of it', { code: 0, data: null }, [7, 'typed']],
  ['one that has another application since', { code: 0, data: { id: 3, mercName: 'sent' } }, [7, 'sent']],
  ['silence', new Error(), undefined],
])('what was typed rests on what the server has: %s', async (_, answer, found) => {
  fakeServer.reply = address => {
    // A returned Error stands for no answer at all, while a body with code 601 is an answer. Only
    // the first leaves the load without data.
    if (address.includes('selectWithSubTables')) return answer instanceof Error ? answer : { body: answer }
    return { body: { rspCode: 0, data: { companyMsg: [], companyMsgInfo: [], guserlist: [] } } }
  }
  const application = whole(4, 'public')
  application.custInfo.mercName = 'typed'
  // Begun when the server had no application. The first two answers still agree with that, so the
  // typed name stays; the third brings one, and its name replaces the typed one.
  const held: YsDraft = { application, papers: { busLicenseSrc: '', legalIDFrontSrc: '', legalIDBackSrc: '' }, stored: '' }
  const { data } = await loadYsApplication(7, held)
  expect(data && [data.application.companyId, data.application.custInfo.mercName]).toEqual(found)
})

test('the holder of an account follows the name that he was taken over from, and no other', () => {
  const application = whole(4, 'public')
  const { custInfo, stlAccInfo } = application
  const renamed = { custInfo: { ...custInfo, mercName: '小鹿手作甜品' } }
  // The holder still agrees with the old `mercName` here, so he is renamed along with it.
  expect(changed(application, renamed).stlAccInfo.stlAccNm).toBe('小鹿手作甜品')
  // This holder differs from the old `mercName`, so he counts as typed and is left alone.
  const typed = { ...application, stlAccInfo: { ...stlAccInfo, stlAccNm: '林小鹿' } }
  expect(changed(typed, renamed).stlAccInfo.stlAccNm).toBe('林小鹿')
})

// Both days may be the same, the end may not come before the begin, months and days need two
// digits, and the day has to exist: 30 February is refused.
test.each([
  ['2020.01.01', '长期', true],
  ['2020.01.01', '2020.01.01', true],
  ['2020.01.01', '2019.12.31', false],
  ['2020.1.1', '长期', false],
  ['2020.02.30', '长期', false],
  ['', '长期', false],
])('from %s until %s: %s', (begin, end, isValid) => expect(isYSValidPeriod(begin, end)).toBe(isValid))

test('of several faults the first is told, in the order of the checks', () => {
  const { custInfo, crpInfo, busInfo } = MerchantApi.newYSMerchantApply(7)
  // 51 characters can only break a limit of 100 if a Chinese one counts for more than one; at two
  // each they make 102.
  const long = '长'.repeat(51)
  expect([
    custFault({ ...custInfo, contactMail: 'A@b.cn', mercName: long }, '', []),
    custFault({ ...custInfo, mercName: long, mercShortName: '短'.repeat(20) }, '', []),
    custFault(custInfo, '', ['440000']),
    crpFault({ ...crpInfo, crpPhone: '12800000000' }, '2020-01-01-2030-01-01'),
    crpFault({ ...crpInfo, crpCertNo: '44030519950321204x', crpPhone: '12800000000' }, ''),
    busFault({ ...busInfo, busLicNo: 'x'.repeat(31) }, '2030.01.01-2020.01.01', ['440000', '440300']),
  ]).toEqual([
    { contactMail: '联系人邮箱格式不正确！' },
    { mercName: '商户名称不能超过100个字符长度！' },
    { region: '注册省市代码必须同时填写！' },
    { period: '证件有效期必须填有效起止日期！' },
    { crpPhone: '法人手机号格式不正确！' },
    { busLicNo: '营业执照号不能超过30个字符长度！' },
  ])
})

test('who else may have the money is kept with the legal person, and found again', () => {
  const application = whole(3, 'private_noncrp')
  const told = { name: '王芳', certNo: '440305198807152026', period: '2020.01.01-长期' }
  // `told` is spread after the account that was read from the application, so its name, number and
  // period replace the ones found there.
  const account = { ...settlementOf(application), ...told, bankMobile: '13800132046' }
  expect(stlFault(account)).toBeUndefined()
  Object.assign(application, partsOf(application, account))
  // `authInfo` is JSON text inside `crpInfo`. The end 长期 is written there as 29991231, and
  // `settlementOf` has to turn it back into 长期 for the next check to hold.
  expect(JSON.parse(application.crpInfo.authInfo)).toMatchObject({ certType: '00', certExpire: '29991231' })
  expect(settlementOf(application)).toMatchObject(told)
  expect(isSet('stlAccInfo', application)).toBe(true)
})
