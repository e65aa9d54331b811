/*
 * Follows applications from the client's service functions through the server to their end: a
 * shop's entry, its papers at Yinsheng and at WeChat, and the lookups of photos, places and banks
 * that help to fill them in. usePhone sets whose requests these are and, where given, for which
 * shop. Decisions wait for the clock, so a test calls aWhileLater and then reads, and the answer
 * shows the next status. signAt plays the merchant on the contract page, without which an
 * application doesn't get past the signature.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { checkYSValidShop } from '@/core/ordering'
import { getSysImgUrl } from '@/core/pictures'
import { encryptByMD5 } from '@/core/signing'
import { loginByAccount } from '@/services/account/AuthApi'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { createState } from '../history'
import type { State } from '../state'
import { usePhone } from '../testing/phone'
import { answerContract } from './contracts'

const [applicant, somebody] = [1035128, 1028846]
let state: State
beforeEach(() => {
  // Only Date is replaced, and it stands still until a test moves it. Real timers go on, so
  // requests that wait on one can still finish. The clock comes before createState, whose dates
  // then agree with it.
  vi.useFakeTimers({ toFake: ['Date'] })
  state = createState()
})
afterEach(() => void vi.useRealTimers())
/** Opens a contract and taps the button there. */
function signAt(link: string) {
  const seen: string[] = []
  const res = { writeHead: () => 200, end: (page: string) => seen.push(page) } as unknown as ServerResponse
  // The id is the last part of the link; a link of another form ends the test here, as there is no
  // match to read from.
  const contract = /\/spell\/contracts\/([\w-]+)$/.exec(link)![1]
  for (const method of ['GET', 'POST']) answerContract({ method, headers: {} } as IncomingMessage, res, contract, state)
  expect(seen).toEqual([expect.stringContaining('确认签约'), expect.stringContaining('签约成功')])
}
/**
 * The clock stands still, so this is what makes a decision fall due: lookThrough passes over rows
 * whose dueAt still lies ahead.
 */
const aWhileLater = () => vi.setSystemTime(Date.now() + 20_000)

// ---- From an application to a shop that sells ----

const companyMsg = {
  companyName: '小满花房',
  typeids: '12',
  chainType: 0,
  chainPid: 0,
  leading: '吴小满',
  leadingTel: '13800135128',
  province: '广东省',
  city: '深圳市',
  area: '福田区',
  companySite: '景田路8号',
  photos: '/front.png',
}
/**
 * The application carries the hash, while the logins below give loginByAccount the password in
 * plain words.
 */
const guser = { username: 'xiaoman', password: encryptByMD5('huafang8') }
/**
 * An id of 0 asks for a new application; the id of an earlier one corrects that.
 */
const apply = (userId: number, code: string, id = 0) =>
  ask(MerchantApi.saveCompanyAllInfo, { companyMsg: { ...companyMsg, id }, companyMsgInfo: { code }, guser }, { userId })
/**
 * The states met here are 0 for waiting, 1 for passed, 2 for refused and 4 for withdrawn. The list
 * is asked for the applicant, whoever holds the phone.
 */
const entries = async () => (await ask(AppCommon.getCompanyList, { userId: applicant, state: '0,1,2,4' }, { size: 20, index: 1 })).data

test('a refused application is corrected, and becomes a shop that its merchant can log in to', async () => {
  usePhone(state, applicant)
  await apply(applicant, '9244')
  const [{ id }] = (await entries())!
  const read = async () => (await ask(MerchantApi.getCompanyAllInfoList, { id })).data?.companyMsg
  aWhileLater()
  // The code 9244 is too short, and the remark asks for 18 characters; the one sent later has
  // them.
  expect(await read()).toMatchObject({ companyName: '小满花房', state: 2, remark: expect.stringContaining('18位') as string })
  expect((await ask(loginByAccount, { username: 'xiaoman', password: 'huafang8' })).failure).toMatchObject({ refused: true })

  usePhone(state, somebody)
  // Knowing the id isn't enough: from another phone the application can be neither read nor
  // corrected.
  expect(await read()).toBeUndefined()
  expect((await apply(somebody, '92440300MA5HXL208A', id)).failure).toMatchObject({ refused: true })

  usePhone(state, applicant)
  await apply(applicant, '92440300MA5HXL208A', id)
  expect(await entries()).toMatchObject([{ id, state: 0 }])
  aWhileLater()
  expect(await entries()).toMatchObject([{ id, state: 1 }])
  // Who holds the applicant's phone is not yet behind the counter.
  expect((await ask(MerchantApi.getCompanyAllInfoList, { id })).data?.guser).toMatchObject({ username: 'xiaoman', password: '' })
  expect((await ask(MerchantApi.saveCompanyStatInfo, { id, state: 4 })).failure).toMatchObject({ refused: true })
  expect((await ask(loginByAccount, { username: 'xiaoman', password: 'huafang8' })).data?.account.companyId).toBe(id)
  const { data: front } = await ask(AppCommon.getCompanyList, { Id: id }, { size: 1, index: 1 })
  expect(front).toMatchObject([{ companyName: '小满花房', area: '福田区', companyPhotos: '/front.png', ysMerchantApplyStatus: -1 }])
})

test('who withdraws his application gets no shop', async () => {
  usePhone(state, applicant)
  await apply(applicant, '92440300MA5HXL208A')
  const [{ id }] = (await entries())!
  await ask(MerchantApi.saveCompanyStatInfo, { id, state: 4 })
  aWhileLater()
  expect(await entries()).toMatchObject([{ id, state: 4 }])
  expect(state.shops.some(shop => shop.id === id)).toBe(false)
})

test('a new shop can take payments once Yinsheng has passed its application and the contract is signed', async () => {
  const companyId = state.entries[0].id
  usePhone(state, somebody, companyId)
  const standing = () => ask(MerchantApi.getYSMerchantApply, { companyId })
  const read = async () => (await standing()).data
  expect((await standing()).failure).toMatchObject({ refused: true, message: '该店铺还没有进件申请' })
  const empty = MerchantApi.newYSMerchantApply(companyId)
  // The account holder 林小路 differs by one character from 林小鹿 of the id card, which has also run
  // out. The two mistakes come to light one after the other: the card at status 3, the name at
  // status 7.
  const stlAccInfo = { ...empty.stlAccInfo, settleType: 'private_crp', stlAccNm: '林小路', stlAccNo: '6222', bankName: '招商银行' }
  const crpInfo = { ...empty.crpInfo, crpNm: '林小鹿', certBgn: '2015.03.12', certExpire: '2026.03.12' }
  await ask(MerchantApi.addYSMerchantApply, { ...empty, crpInfo, stlAccInfo })
  aWhileLater()
  const refused = (await read())!
  expect(refused).toMatchObject({ status: 3, rejectReason: '法人身份证已过期，请上传有效证件', crpInfo: { certExpire: '2026.03.12' } })

  const longer = { ...refused, crpInfo: { ...refused.crpInfo, certExpire: '长期' } }
  // Adding is for a shop without an application; a refused one is changed by
  // updateYSMerchantApply.
  expect((await ask(MerchantApi.addYSMerchantApply, longer)).failure).toMatchObject({ refused: true })
  await ask(MerchantApi.updateYSMerchantApply, longer)
  const steps = []
  for (let step = 0; step < 2; step++) {
    aWhileLater()
    steps.push((await read())!.status)
  }
  expect(steps).toEqual([2, 7])
  const wrong = (await read())!
  expect(wrong.rejectReason).toContain('林小鹿')
  await ask(MerchantApi.updateYSMerchantApply, { ...wrong, stlAccInfo: { ...wrong.stlAccInfo, stlAccNm: '林小鹿' } })
  // The test below signs after two rounds, so five leave time for a status that would wrongly move
  // on without the signature.
  for (let step = 0; step < 5; step++) {
    aWhileLater()
    await read()
  }
  // It waits for the merchant as long as he likes.
  const { status, singleLink } = (await read())!
  expect([status, new URL(singleLink).protocol]).toEqual([20, 'http:'])
  signAt(singleLink)
  // The console of the shop goes by this, and doesn't ask its merchant to sign once more.
  expect(state.shops.find(({ id }) => id === companyId)?.ysMerchantApplyStatus).toBe(21)
  const afterwards = []
  for (let step = 0; step < 3; step++) {
    aWhileLater()
    afterwards.push((await read())!.status)
  }
  // 31 comes before 30, so a higher number doesn't mean that an application has got further.
  expect(afterwards).toEqual([31, 30, 41])
  expect((await read())!.singleLink).toBe('')
  const [shop] = (await ask(AppCommon.getCompanyList, { Id: companyId }, { size: 1, index: 1 })).data!
  expect(checkYSValidShop(shop.ysMerchantApplyStatus)).toBe(true)
  const { data: summary } = await ask(MerchantApi.getFinMainInfo, { companyId, gUserId: 1 })
  expect(JSON.stringify(summary)).toContain('招商银行')
})

test.each([
  ['签约失败', 22, true],
  ['报备未通过', 33, true],
  ['终审未通过', 42, false],
])('a signed application can still end in %s (%i), and be corrected: %s', async (word, end, mayChange) => {
  const companyId = state.entries[0].id
  usePhone(state, somebody, companyId)
  const read = async () => (await ask(MerchantApi.getYSMerchantApply, { companyId })).data!
  const empty = MerchantApi.newYSMerchantApply(companyId)
  // The word in the merchant's name picks the ending, so the corrected name without it lets the
  // application start again.
  await ask(MerchantApi.addYSMerchantApply, { ...empty, custInfo: { ...empty.custInfo, mercName: `小鹿手作甜品${word}` } })
  // Reading after each wait matters, since one call of lookThrough takes a row at most one
  // decision further.
  const pass = async (steps: number) => {
    for (let step = 0; step < steps; step++) {
      aWhileLater()
      await read()
    }
  }
  await pass(2)
  signAt((await read()).singleLink)
  await pass(2)
  const refused = await read()
  expect(refused).toMatchObject({ status: end, rejectReason: expect.stringContaining('商户') as string })
  const corrected = { ...refused, custInfo: { ...refused.custInfo, mercName: '小鹿手作甜品' } }
  const { failure } = await ask(MerchantApi.updateYSMerchantApply, corrected)
  // After 22 and 33 the correction is taken and the status goes back to 0; 42 is final and stays.
  expect(!failure).toBe(mayChange)
  expect((await read()).status).toBe(mayChange ? 0 : end)
})

// ---- WeChat Pay ----

test('a company fills its application in from photos; WeChat names the field that is wrong, and then lets it sign', async () => {
  usePhone(state, somebody, 101)
  const papers = (await ask(MerchantApi.getCompanyMsgInfo, { companyId: 101 })).data!
  const licence = (await ask(MerchantApi.getTxtInfoByPhoto, 'businessLicense', papers.license)).data!
  const person = (await ask(MerchantApi.getTxtInfoByPhoto, 'idCard', papers.cardPositive)).data!
  const business_license_copy = (await ask(MerchantApi.getWXImgUrlMediaID, { fileUrl: papers.license })).data!
  const draft = MerchantApi.initWXJJDataInfo()
  // The one mistake is account_name: the account is in the person's name where WeChat wants that
  // of the company on the licence.
  const application = {
    ...draft,
    organization_type: '2',
    business_license_info: {
      isSet: true,
      data: {
        ...draft.business_license_info.data,
        business_license_copy,
        business_license_number: licence.creditCode,
        merchant_name: licence.companyName,
      },
    },
    id_card_info: {
      isSet: true,
      data: {
        ...draft.id_card_info.data,
        id_doc_type: 'IDENTIFICATION_TYPE_MAINLAND_IDCARD',
        id_card_name: person.name,
        id_card_number: person.idNumber,
      },
    },
    account_info: { isSet: true, data: { ...draft.account_info.data, bank_account_type: '74', account_name: person.name } },
  }
  const submit = (changed: typeof application) => ask(MerchantApi.submitWXJJApply, 101, changed)
  const progress = async () => (await ask(MerchantApi.getWXJJStat, { companyId: 101 })).data!
  expect(await progress()).toMatchObject({ status: 0, application: null })

  expect((await submit(application)).failure).toBeUndefined()
  // While the first is being looked at, a second one for the same shop is turned away.
  expect((await submit(application)).failure).toMatchObject({ refused: true })
  aWhileLater()
  const refused = await progress()
  expect(refused).toMatchObject({ applymentState: 'REJECTED', errorMsg: [{ field: 'accountName' }] })

  // The refused application carries its id along in same, so this corrects it instead of opening
  // another; kept.id below proves that.
  const { account_info, ...same } = refused.application!
  const data = { ...account_info.data, account_name: licence.companyName }
  await submit({ ...same, account_info: { isSet: true, data } })
  aWhileLater()
  const { applymentState, signUrl, application: kept } = await progress()
  expect([applymentState, kept!.id, kept!.account_info.data]).toEqual(['NEED_SIGN', refused.application!.id, data])
  signAt(signUrl)
  // Signing takes effect at once, without a wait; the audit after it needs the clock again.
  expect(await progress()).toMatchObject({ applymentState: 'AUDITING' })
  aWhileLater()
  expect(await progress()).toMatchObject({ applymentState: 'FINISH', errorMsg: [] })
})

test.each([
  ['of a sample document, saved to the phone', '储蓄卡~卡号：6222999.png', '6222999'],
  ['whose words nobody knows', 'IMG_0001.jpg', expect.stringMatching(/^\d{19}$/)],
  ['that is blurred', '模糊.jpg', undefined],
])('a photo %s', async (_, name, cardNumber) => {
  usePhone(state, somebody, 101)
  // The path is the same in the three cases, so only the name of the File can tell them apart:
  // 卡号：6222999 in it is read out as 6222999.
  state.uploads.set('lmv_upload/upload/1.jpg', new File(['x'], name, { type: 'image/jpeg' }))
  const { data } = await ask(MerchantApi.getTxtInfoByPhoto, 'bankAccount', getSysImgUrl('lmv_upload/upload/1.jpg'))
  expect(data?.cardNumber).toEqual(cardNumber)
})

// ---- Places and banks ----

test('from province to branch, at WeChat and at Yinsheng', async () => {
  usePhone(state, somebody, 101)
  const { data: provinces } = await ask(MerchantApi.getWXProvinceCodeList)
  // WeChat's provinces go without the 省 at the end, and its codes don't fit Yinsheng, whose lists
  // are walked separately below.
  const { provinceCode } = provinces!.find(({ provinceName }) => provinceName === '福建')!
  const { data: cities } = await ask(MerchantApi.getWXCityCodeList, { provinceCode })
  const { cityCode } = cities!.find(({ cityName }) => cityName === '厦门市')!
  const { data: banks } = await ask(MerchantApi.getBankList, true)
  const { bankAliasCode } = banks!.find(({ needBankBranch }) => needBankBranch)!
  const { data: branches } = await ask(MerchantApi.getBranchBankList, { bankAliasCode, cityCode })
  expect(branches!.map(({ bankBranchName }) => bankBranchName)).toContain('北京银行厦门市思明支行')

  const { data: regions } = await ask(MerchantApi.getYSAreaList)
  // The districts of Beijing lie right below it.
  for (const [province, second, name] of [
    ['福建省', '厦门市', '招商银行厦门市思明支行'],
    ['北京市', '朝阳区', '招商银行北京市朝阳支行'],
  ]) {
    const { cityCode: provinceCode, children } = regions!.find(({ cityName }) => cityName === province)!
    const { cityCode } = children.find(({ cityName }) => cityName === second)!
    // A district's code narrows the search to that district, and 招商 to the branches with this in
    // their name.
    const { data: found } = await ask(MerchantApi.getYSBankList, { provinceCode, cityCode, bankName: '招商' })
    expect(found!.map(({ bankName }) => bankName)).toContain(name)
  }
})
