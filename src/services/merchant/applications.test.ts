/*
 * Sends a shop's two payment applications, and a photo to be read, through the merchant API to a
 * fake server. The tests set a reply where they need one, ask, and then compare the data that was
 * read or the request that went out. For the first application the server's record must survive
 * being read and sent back; for the second, dates, pictures and empty fields are rewritten on the
 * way. Some tests ask no server at all and only check which sections of a form count as filled in.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import * as MerchantApi from './MerchantApi'

/**
 * The same reply serves every request until it is set again, so a read and the submission after it
 * both get it.
 */
const answers = (data: unknown, code = 0) => (fakeServer.reply = () => ({ body: { code, msg: '', data } }))
/**
 * Await the request first: this takes the newest one, and throws when none has been made.
 */
const lastBody = () => JSON.parse(String(fakeServer.requests.at(-1)!.body)) as Record<string, unknown>
beforeEach(() => void (fakeServer.requests = []))

// ---- WeChat Pay ----

const contact = { id: 5, contactType: '65', contactName: '王芳', mobilePhone: '13800138000', contactEmail: 'wang@example.com' }
/**
 * `toEqual` tells null from a missing key, so these empty fields are written out and must come
 * back as null.
 */
const letter = { businessAuthorizationLetter: null, businessAuthorizationLetterImg: null }
/**
 * A record as the server writes it: pictures come in pairs, an id and a path, and lists are JSON
 * inside a string. Each section has its own `id`, so one that lands in the wrong section makes the
 * comparison fail.
 */
const company = {
  id: 1,
  organizationType: '2',
  financeInstitution: 0,
  idHolderType: 'LEGAL',
  idDocType: 'IDENTIFICATION_TYPE_MAINLAND_IDCARD',
  owner: 1,
  merchantShortname: '巷口',
  businessAdditionPics: '["m1"]',
  businessAdditionPicsImg: '["/a.png"]',
  businessAdditionDesc: null,
  businessLicenseInfo: {
    id: 2,
    businessLicenseCopy: 'm2',
    businessLicenseCopyImg: '/licence.png',
    businessLicenseNumber: '91440300',
    merchantName: '巷口餐饮',
    legalPerson: '王芳',
    companyAddress: '深圳市',
    businessTime: '["2020-01-01","长期"]',
  },
  idCardInfo: {
    id: 3,
    idCardCopy: 'm3',
    idCardCopyImg: '/front.png',
    idCardNational: 'm4',
    idCardNationalImg: '/back.png',
    idCardName: '王芳',
    idCardNumber: '440300199001011234',
    idCardAddress: '深圳市',
    idCardValidTimeBegin: '2015-03-12',
    idCardValidTime: '长期',
  },
  accountInfo: {
    id: 4,
    bankAccountType: '74',
    accountBank: '工商银行',
    accountName: '巷口餐饮',
    bankAddressCode: '440305',
    bcCityCode: '755',
    bankBranchId: null,
    bankName: null,
    accountNumber: '6222',
  },
  contactInfo: { ...contact, ...letter },
  salesSceneInfo: { id: 6, storeName: '巷口老火锅', storeUrl: null, storeQrCode: 'm5', storeQrCodeUrl: '/code.png' },
}
/**
 * Both sections are dropped, since this applicant has no licence and shows a passport in
 * `idDocInfo` instead of an identity card.
 */
const { businessLicenseInfo: _, idCardInfo: _card, ...unlicensed } = company
const passport = {
  id: 3,
  idDocCopy: 'm3',
  idDocCopyImg: '/front.png',
  idDocCopyBack: 'm4',
  idDocCopyBackImg: '/back.png',
  idDocName: 'Ann',
  idDocNumber: 'E1',
  idDocAddress: 'Paris',
  docPeriodBegin: '2020-01-01',
  docPeriodEnd: '2030-01-01',
}
/**
 * Spread after `contact`, so its type 66 replaces the 65 there.
 */
const agent = {
  contactType: '66',
  contactIdDocType: 'IDENTIFICATION_TYPE_MAINLAND_IDCARD',
  contactIdCardNumber: '4403',
  contactIdDocCopy: 'm6',
  contactIdDocCopyImg: '/a.png',
  contactIdDocCopyBack: 'm7',
  contactIdDocCopyBackImg: '/b.png',
  contactIdDocPeriodBegin: '2020-01-01',
  contactIdDocPeriodEnd: '长期',
}

test.each([
  ['a company', company],
  ['a person without a licence, from abroad', { ...unlicensed, organizationType: '2401', idDocType: 'PASSPORT', idDocInfo: passport }],
  ['one with an agent', { ...company, contactInfo: { ...contact, ...letter, ...agent } }],
])('the application of %s goes back to the server as it has come from there', async (_, record) => {
  // These three come with the record but must not be in the body that goes back; `businessCode`
  // turns up in the form as `out_request_no`.
  answers({ status: 1, applymentsInfo: { ...record, businessCode: 'A1', applymentState: 'REJECTED', errorMsg: '照片不清晰' } })
  const { data } = await ask(MerchantApi.getWXJJStat, { companyId: 101 })
  expect(data).toMatchObject({ applymentState: 'REJECTED', errorMsg: '照片不清晰', application: { out_request_no: 'A1' } })
  await ask(MerchantApi.submitWXJJApply, 101, data!.application!)
  // Exact equality on purpose: apart from `companyId` and `submitFlag`, a field that is lost,
  // added or changed by the way through the form fails here.
  expect(lastBody()).toEqual({ ...record, companyId: 101, submitFlag: '1' })
})

test('a new application has no ids, and nothing of it is filled in', async () => {
  const empty = MerchantApi.initWXJJDataInfo()
  await ask(MerchantApi.submitWXJJApply, 101, empty)
  // The quotes belong to the search, so that keys which merely begin with id, such as `idDocType`,
  // don't match.
  expect(JSON.stringify(lastBody())).not.toContain('"id"')
  for (const name of ['business_license_info', 'id_card_info', 'account_info', 'contact_info', 'sales_scene_info', 'other_info'] as const)
    expect(MerchantApi.getJJDataInCludeISSet2(name, empty[name].data as never).isSet).toBe(false)
})

test.each([
  ['the legal person needs no photos of his own', { contact_type: '65', contact_id_card_number: '4403' }, true],
  ['an agent does', { contact_type: '66', contact_id_card_number: '4403' }, false],
])('of the super administrator, %s', (_, change, isSet) => {
  // Both cases give a number and no photos; only the type differs, so it alone decides the result.
  const { data } = MerchantApi.initWXJJDataInfo({ ...company, contactInfo: contact }).contact_info
  expect(MerchantApi.getJJDataInCludeISSet2('contact_info', { ...data, ...change }).isSet).toBe(isSet)
})

test('of a shop, a link is as good as the picture of its code', () => {
  const { data } = MerchantApi.initWXJJDataInfo(company).sales_scene_info
  // Three states in turn: the picture alone, neither of the two, the link alone. Emptying
  // `store_qr_codeSrc` is enough for the picture to count as missing.
  const isSet = (change: object) => MerchantApi.getJJDataInCludeISSet2('sales_scene_info', { ...data, ...change }).isSet
  expect([isSet({}), isSet({ store_qr_codeSrc: '' }), isSet({ store_qr_codeSrc: '', store_url: 'https://a.example' })]).toEqual([
    true,
    false,
    true,
  ])
})

// ---- Yinsheng Pay ----

test('dates and pictures of the other application are written for people here, and for the server there', async () => {
  // Two reasons are given, and `rejectReasonQzv` is the one shown. `imgInfo` and `busInfo` are
  // left out, yet the form must still have pictures to change and the server must still get both
  // sections.
  answers({
    id: 8,
    companyId: 101,
    status: 3,
    rejectReasonQzv: '证件过期',
    rejectReason: '其他',
    mercType: 2,
    crpInfo: { certExpire: '29991231' },
  })
  const { data } = await ask(MerchantApi.getYSMerchantApply, { companyId: 101 })
  expect(data).toMatchObject({ rejectReason: '证件过期', crpInfo: { certExpire: '2999.12.31' } })
  const { crpInfo, imgInfo } = data!
  // 2020.1.5 has to be padded to 20200105, 长期 has to become 29991231, and the full picture address
  // has to shrink to its path again.
  const changed = {
    ...data!,
    crpInfo: { ...crpInfo, certBgn: '2020.1.5', certExpire: '长期' },
    imgInfo: { ...imgInfo, shopSignUrl: getSysImgUrl('/a.png') },
  }
  await ask(MerchantApi.updateYSMerchantApply, changed)
  // Fields that were never filled in go out as null, the status 3 that was read goes out as 0, and
  // `imgInfo` is called `picInfo` there.
  expect(lastBody()).toMatchObject({
    applyInfo: { id: 8, companyId: 101, mercType: 2, mercName: null, status: 0 },
    crpInfo: { certBgn: '20200105', certExpire: '29991231' },
    busInfo: { busCertType: null },
    picInfo: { shopSignUrl: '/a.png', cardFrontUrl: null },
  })
})

test('only one code says that it was taken', async () => {
  // 200 would pass for success in HTTP, but as the code in the body it counts as a refusal here.
  answers(null, 200)
  expect((await ask(MerchantApi.addYSMerchantApply, MerchantApi.newYSMerchantApply(101))).failure).toMatchObject({ refused: true })
})

test('a photo is read by what it shows, and its address can hold anything', async () => {
  answers({ name: '王芳', idNumber: null })
  const { data } = await ask(MerchantApi.getTxtInfoByPhoto, 'idCard', 'https://a.example/1.png?x=1&y=2')
  // Unencoded, the `&y=2` of the photo's address would be taken for a parameter of the request
  // itself.
  expect(fakeServer.requests[0].raw).toContain('spell/ocr/idCard?imgUrl=https%3A%2F%2Fa.example%2F1.png%3Fx%3D1%26y%3D2')
  expect(data).toMatchObject({ name: '王芳', idNumber: '' })
})
