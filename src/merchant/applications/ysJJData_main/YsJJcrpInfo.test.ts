/*
 * Mounts the real section against a fake server, to see which name of the legal person wins: the
 * shop's, the one on his card, or the one typed over it. The draft is loaded, opened and
 * corrected, then loaded again from itself and opened in a second app, where the card is read
 * anew.
 */
import { expect, test } from 'vitest'
import { createApp, reactive } from 'vue'
import type { YsMerchantApply } from '@/services/merchant/ysApplication'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { loadYsApplication, type YsDraft } from './application'
import YsJJcrpInfo from './YsJJcrpInfo.vue'

/**
 * The shop says 陈老板 and the card 陈海生, so the field shows which of them it was filled from.
 */
const shop = { companyMsg: [{ leading: '陈老板' }], companyMsgInfo: [{ cardPositive: '/front.png', cardBack: '/back.png' }], guserlist: [] }
/** The other side of his card can't be read: so both are tried again whenever the section is opened. */
fakeServer.reply = address => {
  if (address.includes('selectWithSubTables')) return { body: { code: 601, msg: '还没有进件申请', data: null } }
  if (!address.includes('ocr/')) return { body: { rspCode: 0, data: shop } }
  return {
    body: address.includes('front')
      ? { code: 0, data: { name: '陈海生', idNumber: '440305198807152026' } }
      : { code: 601, msg: '', data: null },
  }
}

/** Opens the section, and waits until the card was read. */
async function open(draft: YsDraft) {
  const place = document.createElement('div')
  // Stands in for the parent: only `crpInfo` is taken into the draft.
  const onSave = ({ crpInfo }: Partial<YsMerchantApply>) => Object.assign(draft.application, { crpInfo })
  const app = createApp(YsJJcrpInfo, { draft, onSave })
  app.mount(place)
  await waitFor(() => expect(place.querySelector('[inert]')).toBeNull())
  const name = place.querySelector<HTMLInputElement>('[placeholder="与证件一致"]')!
  return { app, place, name }
}

test.each([
  ['saved', true],
  ['only typed', false],
])('his card names the legal person better than the shop does, but a name that was corrected since stays: %s', async (_, isSaved) => {
  const read = async (held?: YsDraft) => reactive((await loadYsApplication(101, held)).data!)
  const draft = await read()
  const { app, place, name } = await open(draft)
  expect(name.value).toBe('陈海生')
  name.value = '陈老板'
  // Setting `value` from a script fires no event, so the section would not hear of the change.
  name.dispatchEvent(new Event('input'))
  if (isSaved) {
    place.querySelector<HTMLElement>('.van-button--primary')!.click()
    // Without `typed`, this case has to rest on what was saved into the application.
    delete draft.typed
  }
  app.unmount()
  expect((await open(await read(draft))).name.value).toBe('陈老板')
})
