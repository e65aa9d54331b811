/*
 * Checks the functions behind the application's pages without mounting any: how far it is, why it
 * was refused, how a sent draft goes on, who manages the account and where a region lies. Most
 * tests start from a blank application that the functions change in place, so the steps inside a
 * test build on each other.
 */
import { expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { addressIn, chooseAdmin, goOnFrom, reasonsIn, stageOf, takeOwner, type WxDraft } from './application'
import { adminFault, personFault } from './faults'
import { wayTo } from './places'

// A listed state outranks the number, so 1 with NEED_SIGN is 10. An unlisted one falls back on the
// number, so 2 with SOMETHING_NEW stays 2. Where nothing is known of the state, the number counts
// as it is.
test.each([
  [0, '', false, 0],
  [1, 'CHECKING', true, 1],
  [1, 'NEED_SIGN', true, 10],
  [1, 'REJECTED', true, 2],
  [1, 'CANCELED', true, 0],
  [1, '', true, 0],
  [3, 'FINISH', true, 3],
  [2, 'SOMETHING_NEW', true, 2],
  [1, '', false, 1],
])('status %s with %s is stage %4$s', (status, state, isKnown, stage) => expect(stageOf(status, state, isKnown)).toBe(stage))

test('a refusal tells its reasons, an address may come encoded twice', () => {
  expect(reasonsIn(JSON.stringify([{ field: 'x', fieldName: '开户名称', rejectReason: '不一致' }]))).toEqual(['开户名称：不一致'])
  // An entry without both `fieldName` and `rejectReason` comes back as its JSON, and a bare string
  // as itself.
  expect(reasonsIn('[{"param":"x","reason":"不一致"},"太模糊"]')).toEqual(['{"param":"x","reason":"不一致"}', '太模糊'])
  expect([reasonsIn('"太模糊"'), reasonsIn('太模糊'), reasonsIn('')]).toEqual([['太模糊'], ['太模糊'], []])
  // Only a text that doesn't begin as a web address yet is decoded, so the %20 in the second one
  // survives.
  expect([addressIn('https%3A%2F%2Fa.cn%3Fb%3D1'), addressIn('https://a.cn?b=%20')]).toEqual(['https://a.cn?b=1', 'https://a.cn?b=%20'])
})

test('what was refused at once and kept by the server is corrected there, what others have changed since is not overwritten', () => {
  const draft: WxDraft = { application: MerchantApi.initWXJJDataInfo(), stored: '', reasons: [], isSent: true }
  draft.application.account_info.data.account_number = 'typed'
  const standing = (id: number) => {
    const application = { ...MerchantApi.initWXJJDataInfo(), id }
    return { status: 1, applymentState: '', signUrl: '', errorMsg: null, application }
  }
  goOnFrom(draft, standing(7))
  const { application, stored } = draft
  expect([application.id, application.account_info.data.account_number]).toEqual([7, 'typed'])
  expect(stored).toBe(JSON.stringify(standing(7).application))
  // The first call has cleared `isSent`, so this one returns at once and number 8 is not taken
  // over.
  goOnFrom(draft, standing(8))
  expect([application.id, draft.stored]).toEqual([7, stored])
})

test('the legal person manages the account with his own document, an agent shows another', () => {
  const application = MerchantApi.initWXJJDataInfo()
  const [admin, owner] = [application.contact_info.data, application.id_card_info.data]
  Object.assign(owner, { id_card_name: '林小鹿', id_card_number: '4403', id_doc_type: 'IDENTIFICATION_TYPE_HONGKONG' })
  Object.assign(admin, { contact_type: '65', mobile_phone: '13800132046', contact_email: 'a@bc.cn' })
  takeOwner(application)
  expect(adminFault(admin)).toBeUndefined()
  // Set directly and not by `chooseAdmin`, so the name and number of the owner stay, and the
  // photos are the first thing an agent lacks.
  admin.contact_type = '66'
  expect(adminFault(admin)).toEqual({ photos: '身份证照片不能为空！' })
  const photos = {
    contact_id_doc_copySrc: '/1',
    contact_id_doc_copy_backSrc: '/2',
    contact_id_doc_copy: '1',
    contact_id_doc_copy_back: '2',
  }
  // The begin is filled in but malformed: the letter is asked for before the format is looked at,
  // so this fault only shows once the letter is there.
  Object.assign(admin, photos, { contact_id_doc_period_begin: '2020-1-1', contact_id_doc_period_end: '长期' })
  expect(adminFault(admin)).toEqual({ letter: '业务办理授权函不能为空！' })
  Object.assign(admin, { business_authorization_letterSrc: '/3', business_authorization_letter: '3' })
  expect(adminFault(admin)).toEqual({ begin: '有效期开始时间为“YYYY-MM-DD”格式！' })
  expect(personFault(owner)).toEqual({ photos: '身份证照片不能为空！' })
})

test('nothing of an agent is left where the legal person takes his place, known or not', () => {
  const application = MerchantApi.initWXJJDataInfo()
  const { data: admin } = application.contact_info
  Object.assign(admin, { contact_type: '66', contact_name: '王芳', contact_id_card_number: '4403' })
  // The owner has no name yet, and `takeOwner` keeps the admin's name in that case. The agent's
  // would stay if it weren't emptied first.
  chooseAdmin(application, '65')
  expect([admin.contact_name, admin.contact_id_card_number]).toEqual(['', ''])
})

test('a region is found again by its code', () => {
  expect(wayTo('440305').map(({ name }) => name)).toEqual(['广东省', '深圳市', '南山区'])
  expect(wayTo('110101').map(({ name }) => name)).toEqual(['北京市', '东城区'])
  expect(wayTo('')).toEqual([])
})
