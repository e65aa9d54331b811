/*
 * Walks through a shop's membership card on a phone page: a guest becomes a member, tops up and
 * pays, and a buyer stores value in the middle of an order. `payOutside` stands in for the payment
 * site and reports the payment to the server, before the way back or whenever the test calls the
 * function it returns. `scanned` turns screenshots back into text, so that the drawn codes can be
 * compared with the printed digits. `payOutside` drops the routes set on the page before it, so a
 * test sets those that it still needs through `meanwhile`.
 */
import { BarcodeFormat, BinaryBitmap, DecodeHintType, HybridBinarizer, MultiFormatReader, RGBLuminanceSource } from '@zxing/library'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot, soon } from './app'
import { openAsBuyer, order } from './buyer'
import { button, keepPlace, logIn, nextCode, openRoute, slide } from './user'

/** The text that a scanner reads off the screen. */
async function scanned(picture: Locator, format: BarcodeFormat): Promise<string> {
  // The picture crosses into the browser as text, since the arguments of `evaluate` are
  // serialized. There the browser itself decodes the PNG.
  const png = (await picture.screenshot()).toString('base64')
  const { width, height, grey } = await picture.page().evaluate(async png => {
    const image = new Image()
    image.src = `data:image/png;base64,${png}`
    await image.decode()
    const { width, height } = image
    const canvas = new OffscreenCanvas(width, height).getContext('2d')!
    canvas.drawImage(image, 0, 0)
    const { data } = canvas.getImageData(0, 0, width, height)
    // The canvas gives four bytes per pixel: red, green, blue, alpha. Green serves as the
    // brightness, so pixel 2 is read from byte 2 * 4 + 1 = 9. A plain array survives the way back
    // out of `evaluate`.
    return { width, height, grey: Array.from({ length: width * height }, (_, at) => data[at * 4 + 1]) }
  }, png)
  const bitmap = new BinaryBitmap(new HybridBinarizer(new RGBLuminanceSource(Uint8ClampedArray.from(grey), width, height)))
  // The reader looks for the one expected format, so a QR code in the place of the barcode would
  // fail.
  const hints = new Map<DecodeHintType, unknown>([
    [DecodeHintType.POSSIBLE_FORMATS, [format]],
    // Without this hint the reader searches for a code as in a photo, and misses one in thirty of those that are drawn straight.
    [DecodeHintType.PURE_BARCODE, true],
  ])
  // When `decode` finds no code it throws, so the test fails here and not at a comparison with an
  // empty text.
  return new MultiFormatReader().decode(bitmap, hints).getText()
}

/** WeChat's SDK in the phone app, which says who the user is. */
const wechat = `window.Wechat = { auth: (scope, state, agree) => agree({ code: 'guest.' + Date.now() }), isInstalled: answer => answer(true) }`

/** Pays at Alipay, whose page takes the place of this one and leads back to it: after the money has moved (`isPaid`), or before. */
async function payOutside(page: Page, isPaid: boolean, meanwhile?: () => Promise<unknown>) {
  // What precedes the hash is the root for both the notice to the server and the way back. It has
  // to end in a slash, because paths are simply appended.
  const base = page.url().split('#')[0]
  let prepayid: string | null
  // Reads `prepayid` when it is called, not when it is defined, so it works only after the payment
  // page has been requested. The request goes out beside the page, where the page's routes don't
  // catch it.
  const moveMoney = () => page.context().request.post(`${base}spell/app/pay/notify`, { data: { prepayid } })
  await page.unrouteAll()
  await page.route('https://alipay.example/pay', async route => {
    // The app sends a form to the payment site, and the number of the payment is taken from its
    // body.
    prepayid = new URLSearchParams(route.request().postData()!).get('out_trade_no')
    // The notice is awaited before the page is answered, so the money has arrived by the time the
    // app loads again.
    if (isPaid) await moveMoney()
    await route.fulfill({ contentType: 'text/html', body: `<script>location.replace('${base}#/payResult')</script>` })
  })
  // The amount is whichever the page has preselected; the pattern accepts any whole number.
  await page.getByRole('button', { name: /^充值\d+元$/ }).tap()
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  // Runs after `unrouteAll` and before the app is left, so a route that is set here is still in
  // force when the user comes back.
  await meanwhile?.()
  await page.getByRole('button', { name: /^立即充值/ }).tap()
  await page.waitForEvent('load')
  // With `isPaid` false the caller decides when the money moves. With true it has moved already,
  // and the result can be ignored.
  return moveMoney
}

test('a guest scans the code of a shop, gets its card, tops it up outside the app and pays with its code', async () => {
  const { page } = await openApp('/?mutag=20&id=101', { local: 'providers' })
  await keepPlace(page)
  // An init script acts on documents that load after it was added, not on the one already open.
  await page.addInitScript(wechat)
  const profile = { openid: 'guest', unionid: 'guest', nickname: '许知远', headimgurl: '' }
  // At first WeChat doesn't say who he is.
  const answers: object[] = [{ errcode: 40003, errmsg: 'invalid openid' }]
  // The first request takes the error out of `answers`; after that `shift` gives undefined and the
  // profile is sent. The header is needed because the page asks another origin.
  await page.route('https://api.weixin.qq.com/**', route =>
    route.fulfill({ json: answers.shift() ?? profile, headers: { 'access-control-allow-origin': '*' } }),
  )
  await page.waitForURL(/#\/denglu/)
  // A guest who turns back from the login must not be sent there again.
  await page.goBack()
  await page.getByText('登录后查看会员卡').waitFor()
  await shot(page, 'card-guest')
  await button(page, '立即登录').tap()
  await logIn(page, '13912345678')
  await page.getByRole('dialog', { name: '新人红包' }).getByRole('button', { name: '关闭' }).tap()

  await page.waitForURL(/#\/wxBind/)
  await button(page, '微信一键绑定').tap()
  await slide(page)
  await page.getByText('微信授权失败！').waitFor()
  // The same button again: the error has been used up, so this time the profile arrives.
  await button(page, '微信一键绑定').tap()
  await slide(page)
  await button(page, '确定').tap()

  await page.getByText('激活立享会员特权').waitFor()
  await shot(page, 'card-register')
  await page.getByLabel('姓名').fill('许知远')
  // `nextCode` starts to listen before the tap, so a code that is sent at once isn't missed.
  const [code] = await Promise.all([nextCode(), button(page, '获取验证码').tap()])
  await page.getByPlaceholder('请输入验证码').fill(code)
  await page.getByText('我已阅读并同意').tap()
  await button(page, '注册会员').tap()
  await page.getByText('已成功注册为本店会员').waitFor()
  await shot(page, 'card-new')
  await button(page, '确定').tap()

  await button(page, '会员充值').tap()
  await page.getByText('赠送30元').waitFor()
  await button(page, '充值记录').tap()
  await page.getByText('暂无充值记录').waitFor()
  await page.goBack()
  // From here on `soon` can skip the app's waiting times. It comes before the payment, so the page
  // that loads afterwards has the clock too.
  await page.clock.install()
  const moveMoney = await payOutside(page, false)
  // No notice has reached the server yet, so the page gives up asking and the balance is still
  // zero.
  await soon(page.getByText('充值状态获取超时！'))
  await page.getByText('￥0.00').waitFor()
  await shot(page, 'card-late')
  await moveMoney()
  await soon(page.getByText('充值成功！'))
  // The recharge of 300 and the 30 given on top of it make 330.
  await page.getByText('￥330.00').waitFor()
  await shot(page, 'card-recharged')
  await page.reload()
  await page.getByText('￥330.00').waitFor()
  // `count` doesn't wait. The balance has to be there first, or zero would merely mean that the
  // page was still empty.
  expect(await page.getByText('充值成功！').count()).toBe(0)

  await button(page, '充值记录').tap()
  await page.getByText('会员充值(充值赠送)').waitFor()
  await page.goBack()
  await button(page, '会员支付').tap()
  const digits = await page.getByText(/^\d{18}$/).textContent()
  // The middle four digits of the number are masked: 13912345678 becomes 139****5678.
  await page.getByText('139****5678').waitFor()
  await shot(page, 'card-code')
  expect(await scanned(page.getByRole('img', { name: '条形码' }), BarcodeFormat.CODE_128)).toBe(digits)
  expect(await scanned(page.getByRole('img', { name: '二维码' }), BarcodeFormat.QR_CODE)).toBe(digits)
})

test('who stores value for a free order on the way to pay is led back to his order; his card goes with the shop', async () => {
  const { page } = await openAsBuyer('/', { user: '13800132017', local: 'providers' })
  await order(page, 3009)
  // The parameters stand behind the hash, where `URL.search` doesn't reach. The part after the
  // last question mark is parsed instead.
  const payNo = new URLSearchParams(page.url().split('?').pop()).get('payno')
  await button(page, '展开').tap()
  await button(page, '去充值').tap()
  await page.getByText('50元内免单(一次)').waitFor()
  // The first question about the recharge gets no answer.
  await payOutside(page, true, () => page.route(/getPayResult/, route => route.abort(), { times: 1 }))
  await page.getByText('充值成功！').waitFor()
  // Compares just the beginning, as more parameters may follow the number of the order.
  await page.waitForURL(address => address.hash.startsWith(`#/toddxq?payno=${payNo}`))
  await page.getByText('您有1次免单机会！').waitFor()
  await shot(page, 'card-free-order')

  await button(page, '使用免单').tap()

  // The card page below the recharge changes to the other shop as well.
  await openRoute(page, '/mbrScoreList')
  await page.getByRole('button', { name: /^半山茶铺.* 会员卡$/ }).tap()
  await page.getByRole('button', { name: /^免单\s*1$/ }).waitFor()
  await button(page, '会员充值').tap()
  await button(page, '切换门店').tap()
  await page.getByPlaceholder('搜索').fill('火锅')
  // A tap fails when several elements match, so this also shows that the search has left a single
  // shop.
  await page.getByRole('radio').tap()
  await button(page, '确定').tap()
  await page.getByText('赠送30元').waitFor()
  await button(page, '返回').tap()
  await page.getByRole('heading', { name: /^巷口老火锅/ }).waitFor()

  await openRoute(page, '/mbrDetail?id=103')
  await page.getByRole('dialog', { name: '升级为会员' }).getByRole('button', { name: '立即升级' }).tap()
  await page.getByText('该门店会员功能').waitFor()
})
