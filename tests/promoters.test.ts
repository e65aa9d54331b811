/*
 * Plays promoter applications, shop bindings and the goods offer form through the browser, and
 * checks them by page texts and by the requests that leave the page. The first journey passes a
 * value between two users: the applicant's invite code is read off his page, typed into a friend's
 * order, and the reward is then looked for back on the applicant's side. Trouble such as a slow,
 * lost or refused answer is wrapped around the steps that have to stand it. The order of steps
 * counts, since the code exists after the application and the clock moves before the friend pays.
 */
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer, order, pay } from './buyer'
import { moveClock } from './clock'
import { holdUp, withCamera } from './merchant'
import { button, nextCode, openRoute } from './user'

const beer = 3008
const applicant = '13800131502'

test('an application survives the trip to the scanner, and a friend who pays with its code brings a reward', async () => {
  const app = await openAsBuyer('/', { user: applicant })
  const { page } = app
  await withCamera(page)
  await page.reload()
  await openRoute(page, '/shopPublicize')
  await button(page, '推广员申请').tap()

  // The picture held up is a link on the page's own origin with the shop in `id`. It has to be in
  // front of the camera before the scan button is tapped.
  const scan = async (shop: number) => {
    await holdUp(page, `${new URL(page.url()).origin}/#/?mutag=16&id=${shop}`)
    await page.getByRole('group', { name: '绑定门店二维码' }).getByRole('button').tap()
  }
  // Touching the name field with no shop bound brings up the demand to scan first, so the form is
  // filled after the first scan.
  await page.getByLabel('你的名字').focus()
  await page.getByText('请先扫门店二维码进行店铺绑定！').waitFor()
  await scan(102)
  // Shop 102 offers 0.6 per order and shop 101 offers 1.8. The different figures show that the
  // terms follow the shop scanned last.
  await page.getByText('0.6元/笔').waitFor()
  await button(page, '确定绑定').tap()
  await page.getByLabel('你的名字').fill('陈杰 & 100%')
  await page.getByPlaceholder('输入你的手机号码').fill(applicant)
  // `nextCode()` is called before the tap, so a code that is sent at once is not missed.
  const [code] = await Promise.all([nextCode(), button(page, '获取验证码').tap()])
  await page.getByPlaceholder('输入你的手机验证码').fill(code)
  await button(page, '请选择').tap()
  await button(page, '店员').tap()

  // The applicant chooses another shop. Meanwhile the SMS code must not lie in the storage.
  await scan(101)
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(code)
  await page.getByText('1.8元/笔').waitFor()
  await shot(page, 'promoter-terms')
  await button(page, '确定绑定').tap()
  // The code was typed before the second scan and is not in localStorage, yet the field has to
  // hold it again after the trip.
  expect(await page.getByPlaceholder('输入你的手机验证码').inputValue()).toBe(code)

  const sent: string[] = []
  // The `&` ends the action name, so an action that merely begins with `bind` is not counted. The
  // listener has to be in place before the taps below.
  page.on('request', request => request.url().includes('action=bind&') && sent.push(request.url()))
  // The answer is slow, and then lost.
  await during(app, 'slow=1000,bind;drop=bind', async () => {
    // The second click falls into the 1000 ms in which the first request is unanswered. One
    // request may leave, and the review dialog has to come although its answer never does.
    await button(page, '我要申请').dblclick()
    await page.getByRole('dialog', { name: '审核中' }).waitFor()
  })
  expect(sent).toHaveLength(1)
  await button(page, '知道了').tap()
  await shot(page, 'promoter-reviewed')
  const inviteCode = await page.getByText('我的邀请码：').locator('b').innerText()

  const { page: friend } = await openAsBuyer()
  // What the buyer types stays when the coupons arrive in the middle of it.
  await during(friend, 'slow=1000,QueryUserSpellCoupons', async () => {
    // The invite code is typed while the coupon answer is held back, and the count of usable
    // coupons tells that it has come in. The field is not read again here: a wiped code would show
    // later as a missing invitee and reward.
    await order(friend, beer)
    await friend.getByPlaceholder('如有推广人，可填推广码').fill(inviteCode)
    await friend.getByText(/^共\d+张可用$/).waitFor()
  })
  // The shop needs some time to accept the promoter. It runs in this process, so only this clock is moved.
  moveClock(20_000)
  // Payment follows the 20 seconds added to the clock, so that the order finds the promoter
  // accepted.
  await pay(friend, '余额支付')

  await page.reload()
  // The anchor and the digit together demand exactly one invitee: a label beginning with 11 or 21
  // would not match.
  await page.getByRole('button', { name: /^1\s*邀请人数/ }).tap()
  await page.getByRole('dialog', { name: '邀请人数（1人）' }).getByText('已购').waitFor()
  await page.goBack()
  await page.getByText('支付号：').waitFor()
  await openRoute(page, '/wallet-v2/marketing-rewards')
  // One paid order at the 1.8 of shop 101 gives +1.80. With the terms of shop 102 it would be
  // 0.60.
  await page.getByText('+1.80元').waitFor()
})

test('a promoter looks at his shops one by one, reads what they paid him, and leaves one', async () => {
  const app = await openAsBuyer()
  const { page } = app
  // The failure covers the first load, and the retry is tapped after the block has ended.
  await during(app, 'fail=queryBind', async () => {
    await openRoute(page, '/shopPublicize')
    await page.getByText('获取申请推广信息失败！').waitFor()
  })
  await button(page, '点击重试').tap()
  // The button is found by the name of the shop now shown, so `from` also checks the current shop.
  // Calls have to chain: the second starts from the shop that the first one chose.
  const choose = async (from: string, to: string) => {
    await page.getByRole('button', { name: from, exact: true }).tap()
    await page.getByRole('dialog', { name: '所绑定门店' }).getByText(to).tap()
  }
  await choose('巷口老火锅（海岸城店）', '麦田面包房')
  await button(page, '知道了').tap()
  await button(page, '邀请顾客').tap()
  await page.getByRole('dialog', { name: '审核中' }).waitFor()
  await page.goBack()
  await choose('麦田面包房', '半山茶铺')
  await button(page, '更多').tap()
  await page.getByText('已经到底了').waitFor()
  // Six payments after loading more mean that rows were neither lost nor doubled. It polls because
  // rows may still be rendering.
  await expect.poll(() => page.getByText('支付号：').count()).toBe(6)

  // The page opens with the shop that was chosen last.
  await page.goBack()
  await page.getByRole('button', { name: /半山茶铺.*奖励金模式/ }).tap()
  await button(page, '解除绑定').tap()
  // The answer to the unbinding is lost, but the dialog still has to close and the shop has to be
  // missing from the list below.
  await during(app, 'drop=secureBind', async () => {
    await button(page, '确定').tap()
    await page.getByRole('dialog', { name: '绑定店铺' }).waitFor({ state: 'hidden' })
  })
  await page.getByRole('button', { name: '巷口老火锅（海岸城店）', exact: true }).tap()
  expect(await page.getByRole('dialog', { name: '所绑定门店' }).getByText('半山茶铺').count()).toBe(0)
})

test('a guest offers his goods, and nothing that he writes is lost', async () => {
  const app = await openApp('/copartner')
  const { page } = app
  await button(page, '填写资料').tap()
  // The characters `&`, `%`, `#` and `=` have a meaning in an address. Left unencoded, they would
  // cut or split the data in the query.
  await page.getByLabel('姓名').fill('王芳 & 100%#=')
  await page.getByLabel('手机号').fill('0755-26001234')
  await page.getByLabel('公司名称').fill('A&B=C')
  await button(page, '请选择所在地区').tap()
  for (const region of ['广东省', '深圳市', '南山区']) await page.getByRole('button', { name: region, exact: true }).last().tap()
  await during(app, 'refuse', async () => {
    await button(page, '立即提交').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // Nothing is typed again after the refusal, so this second attempt also proves that the form
  // kept its values.
  const [request] = await Promise.all([page.waitForRequest(/saveCooperationInfo/), button(page, '立即提交').tap()])
  await page.getByText('提交成功').waitFor()
  // `searchParams` decodes the value once before it is parsed, so a value encoded twice would not
  // match. `toEqual` also fails on a field that is not listed here.
  expect(JSON.parse(new URL(request.url()).searchParams.get('datajson')!)).toEqual({
    contact: '王芳 & 100%#=',
    mobile: '0755-26001234',
    companyName: 'A&B=C',
    addr: '广东省/深圳市/南山区',
    companyId: '-7',
    id: 0,
    type: 0,
    userId: 0,
  })
  // Once the offer is accepted the form opens empty, unlike after the refusal.
  await button(page, '填写资料').tap()
  expect(await page.getByLabel('姓名').inputValue()).toBe('')
})
