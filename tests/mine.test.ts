/*
 * Follows users through their own page: profile, cancelled accounts, coupons, prizes, signed
 * links, posters and registration. Many steps are followed by a reload or a way back, which shows
 * whether a change was stored or merely displayed. The tests of signed links rebuild the server's
 * MD5 signature from the link's parameters and a timestamp that they put into the storage of the
 * site beforehand. Where a tap sets off a request, a download or a page load, the wait for it is
 * started first.
 */
import { createHash } from 'node:crypto'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { buy, openAsBuyer } from './buyer'
import { askForCode, button, codeField, logIn, openRoute, skipNews, upload } from './user'

/**
 * `exact` is needed because a name is otherwise matched by any link that contains it.
 */
const mine = (page: Page) => page.getByRole('link', { name: '我的', exact: true }).tap()

test('a guest logs in on his page, gives himself another name and face, and logs out', async () => {
  const app = await openApp('/mymine')
  const { page } = app
  await skipNews(page)
  await button(page, '登录/注册').tap()
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  await page.waitForURL('**/#/mymine')
  await page.getByRole('button', { name: /林小鹿/ }).tap()

  await page.getByRole('button', { name: /^昵称/ }).tap()
  const name = page.getByRole('textbox', { name: '昵称' })
  // Five characters, and yet refused: the rule of 4 to 20 isn't a plain count of what was typed.
  await name.fill('a.b.c')
  await button(page, '确认').tap()
  await page.getByRole('alert').getByText('昵称必须为4-20个').waitFor()
  // `&`, `%`, `+` and `#` have a meaning in addresses and forms. The name comes back whole only if
  // it is encoded on the way.
  await name.fill('小鹿 & 100%+#鹿')
  await during(app, 'refuse', async () => {
    await button(page, '确认').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // The refusal has left the field open with its text, so Enter sends the same name again.
  await name.press('Enter')
  await name.waitFor({ state: 'hidden' })
  await button(page, '男').tap()
  await page.getByRole('button', { name: '男', pressed: true }).waitFor()

  const face = page.getByRole('button', { name: '点击修改头像' })
  const former = await face.locator('img').getAttribute('src')
  await upload(face)
  // The picture changes only when the upload is through, so its address is compared until it
  // differs from the former one.
  await expect.poll(() => face.locator('img').getAttribute('src')).not.toBe(former)
  await shot(page, 'account')

  await page.goBack()
  const me = page.getByRole('button', { name: /小鹿 & 100%\+#鹿/ })
  expect(await me.locator('img').getAttribute('src')).toContain('lmv_upload/upload/')
  await page.reload()
  await me.tap()
  await page.getByRole('button', { name: '男', pressed: true }).waitFor()
  await button(page, '退出登录').tap()
  await button(page, '登录/注册').waitFor()
  // The reload shows that the logout didn't just change the display.
  await page.reload()
  await button(page, '登录/注册').waitFor()
})

// Each row has its own number, since the test uses up the account. The last value is the trouble
// that the server makes during the cancellation.
test.each([
  ['once the server has done so', '13800136721', ''],
  ['also when the answer is lost', '13800136903', 'drop=deleteStatusUser'],
])('an account is cancelled %s, and its number begins anew', async (_, user, trouble) => {
  const app = await openAsBuyer('/myService', { user })
  const { page } = app
  const cancel = page.getByRole('button', { name: /^注销服务/ })
  await cancel.tap()
  await page.getByText(/余额\d+\.\d\d元、购物币\d+\.\d\d枚、优惠券4张全部失效/).waitFor()
  await shot(page, 'account-loss')
  await button(page, '取消').tap()
  // The server can't say what would be lost, so the warning comes without amounts, and the
  // cancellation itself fails too.
  await during(app, 'fail', async () => {
    await cancel.tap()
    await page.getByText('余额、购物币、优惠券全部失效').waitFor()
    await button(page, '注销账户').tap()
    await page.getByText('注销失败！').waitFor()
  })
  // Without an answer it is the end of the session that empties the client.
  const afresh = trouble || page.waitForEvent('load')
  // For the row without trouble the wait for the page load is already running here. For the other,
  // `afresh` is a plain text, and awaiting it takes no time.
  await during(app, trouble, async () => {
    await cancel.tap()
    await button(page, '注销账户').tap()
    await page.getByText('注销成功！').waitFor()
  })
  await afresh
  await page.waitForURL('**/#/denglu')
  await logIn(page, user)
  // The new account is named after the last four digits of its number: 13800136721 becomes user
  // 6721.
  await page.getByText(`用户${user.slice(-4)}`).waitFor()
})

test('a coupon leads from its card to the shop that takes it, and back to its list', async () => {
  const { page } = await openAsBuyer()
  await mine(page)
  await button(page, '优惠券').tap()
  await page.getByText('共4张未使用').waitFor()
  // Picks one coupon by its kind, because several cards have a button with the same name.
  const coupon = page.getByRole('article').filter({ hasText: '折扣券' })
  await button(page, '使用规则').first().tap()
  await page.getByText('每单限用一张').waitFor()
  await coupon.getByRole('button', { name: '去使用' }).tap()
  await page.waitForURL('**/#/lifeList?id=101**')
  await page.goBack()
  await coupon.waitFor()
  await button(page, '已失效').tap()
  await page.getByText(/^使用时间\s?\d{4}-\d\d-\d\d/).waitFor()
  // Expired coupons can't be used. The dated text above has to appear first, as `count` doesn't
  // wait.
  expect(await button(page, '去使用').count()).toBe(0)
  await shot(page, 'coupons-over')
})

test('who has won and not looked yet is told so on his page, until he has seen it', async () => {
  // The draw needs two buyers, each in a session of his own.
  const [{ page }, { page: other }] = [await openAsBuyer(), await openAsBuyer('/', { user: '13800131502' })]
  await page.clock.install()
  // These two purchases fill the period.
  await buy(page, 3015)
  await page.getByText('待开奖').first().waitFor()
  // He looks at another page while the second purchase decides the draw, so he hasn't seen the
  // result when he returns.
  await openRoute(page, '/about')
  await page.getByText('检查更新').waitFor()
  await buy(other, 3015)
  await openRoute(page, '/mymine')
  const news = page.getByRole('dialog', { name: '抽中' })
  await news.waitFor()
  await shot(page, 'won')
  const marked = page.waitForResponse(/action=UpdateSpellOrder&/)
  await button(page, '去看看').tap()
  await page.waitForURL('**/#/myspelling?lgt=1')
  // The server must have noted that he has seen it before he goes back, or the notice could
  // rightly appear again.
  await marked
  await page.goBack()
  await page.getByText('个人中心').waitFor()
  // Long enough for the notice to come back, if it did.
  await page.clock.runFor(2000)
  expect(await news.count()).toBe(0)
})

test('what a link tells counts only with the signature of the server', async () => {
  const { page } = await openApp('/wxlogin?userId=1028846&mobile=13800132046&bid=0&sign=guessed')
  await page.getByText('签名不对！').waitFor()
  await button(page, '知道了').tap()
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])

  // The signature covers a timestamp that the server leaves in the storage of the site.
  await page.evaluate(() => localStorage.setItem('wxbtiem', '77'))
  // The hash covers the parameters, the timestamp and the key as one text, so their order and
  // spelling matter.
  const sign = createHash('md5').update('userId=1028846&timestamp=77&key=local-demo-sign-1').digest('hex')
  // The signature is that of user 1028846, but the link names 1028847, so it has to be refused.
  await openRoute(page, `/wxBind?status=1&userId=1028847&sign=${sign}`)
  await page.getByText('微信绑定失败！').waitFor()
  await page.getByText('请在禾木集APP里绑定微信').waitFor()
  await openRoute(page, '/mymine')
  await page.getByText('个人中心').waitFor()
  // The same signature with the user for whom it was made is accepted.
  await openRoute(page, `/wxBind?status=1&userId=1028846&sign=${sign}`)
  await page.getByText('微信绑定成功！').waitFor()
  await button(page, '确定').tap()
  await page.waitForURL('**/#/mymine')
})

test('who has logged in by WeChat elsewhere lands as himself', async () => {
  const { page } = await openApp('/wxlogin?bid=1')
  // Closes the notice of the newcomer's bonus.
  const bonus = page.getByRole('dialog').getByRole('button', { name: '关闭' })
  await bonus.tap()
  await page.waitForURL(url => !url.hash.startsWith('#/wxlogin'))
  await openRoute(page, '/mymine')
  const name = page.getByText(/^用户\d+$/)
  await name.waitFor()
  // Cuts off the two characters before the number, which leaves the id of the user for the signed
  // link.
  const id = (await name.innerText()).slice(2)

  // The server's session goes on, but the client has forgotten its user until a signed link names him.
  await page.evaluate(() => localStorage.clear())
  // Removes just the cookies that name the user. The others stay, and with them the session on the
  // server.
  await page.context().clearCookies({ name: /UserId|UserInfo/ })
  await page.evaluate(() => localStorage.setItem('wxtiem', '77'))
  await page.reload()
  await page.getByText('登录/注册').waitFor()
  // One text goes into both the hash and the link, so the two can't differ in order or spelling.
  const about = `userId=${id}&mobile=&bid=0`
  const sign = createHash('md5').update(`${about}&timestamp=77&key=local-demo-sign-1`).digest('hex')
  await openRoute(page, `/wxlogin?${about}&sign=${sign}`)
  await bonus.tap()
  await page.waitForURL('**/#/mymine')
  await name.waitFor()
})

test('a poster is looked at and saved, and its link is copied', async () => {
  const { page } = await openAsBuyer()
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // The title contains markup on purpose: the heading has to show the tags as letters and not turn
  // them into an element.
  await openRoute(page, `/wanfajieshaoDetail?wid=1&wtitle=${encodeURIComponent('<b>邀请好友</b>')}&img=images/logo.png`)
  await page.getByRole('heading', { name: '<b>邀请好友</b>' }).waitFor()
  await shot(page, 'poster')
  await button(page, '查看海报').tap()
  await page.locator('.van-image-preview').waitFor()
  // Back closes the preview and stays on the poster, where the next button is.
  await page.goBack()
  const [saved] = await Promise.all([page.waitForEvent('download'), button(page, '保存图片').tap()])
  expect(saved.suggestedFilename()).toMatch(/^qzv_\d+/)
  await button(page, '复制链接').tap()
  await page.getByText('复制成功').waitFor()
  // The copied link carries the id of the user who shares it.
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/#\/kuaipinqu\?lp=1&suid=1028846&userId=1028846$/)
})

test('who comes by a link registers and gets the app, over a safe line', async () => {
  const { page } = await openApp('/downapp')
  const wanted = page.waitForRequest('https://shop.example/app/hemus.apk')
  // Status 204 has no content, so the browser stays on the page instead of leaving for the
  // download.
  await page.route('https://shop.example/**', route => route.fulfill({ status: 204 }))
  await codeField(page).fill(await askForCode(page, '13912340001'))
  await button(page, '注册').tap()
  // Without the tick the registration isn't sent. The code that was typed remains valid for the
  // second try.
  await page.getByText('请阅读并勾选页面协议').waitFor()
  await page.getByText('注册即视为已阅读并同意').tap()
  await button(page, '注册').tap()
  await wanted
  await button(page, '返回').tap()
  await mine(page)
  // The registration has also logged him in, under a name made from the last four digits of his
  // number.
  await page.getByRole('button', { name: /用户0001/ }).waitFor()
})
