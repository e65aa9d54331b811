/*
 * Checks that an invitation ties a new user to the one who sent it, whichever way it came. The
 * inviter takes one link from a poster and copies another; two guests open them and register, but
 * just one of them buys. Then the inviter's pages must list both as friends and show a rebate for
 * the one purchase. The order matters: the links must be opened before the login, and the purchase
 * has to come after it.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { buy, openAsBuyer } from './buyer'
import { button, keepPlace, logIn, openRoute } from './user'

const commander = '13800132017'
const tissues = 3075
const routeOf = (link: string) => new URL(link).hash.slice(1)

/** A user who logs in for the first time gets a present, which has to be closed. */
async function register(page: Page, mobile: string) {
  await logIn(page, mobile)
  // Tapping the present loads the page again. Waiting for that load keeps later steps from running
  // on the page that is about to go.
  await Promise.all([page.waitForEvent('load'), page.getByAltText('去新人专区').tap()])
}

test('who comes by an invitation is the friend of who has sent it, and his first order brings her a rebate', async () => {
  const { page: inviter } = await openAsBuyer('/', { user: commander })
  // Without these permissions the browser would refuse readText, and the copied link could not be
  // read.
  await inviter.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openRoute(inviter, '/mymine')
  await button(inviter, '邀请好友').tap()
  await inviter.getByText('好友登录后下的第一单').waitFor()
  await button(inviter, '查看海报').first().waitFor()
  await shot(inviter, 'invitation')
  // The next poster asks the server for a picture, and the page parameter of that request holds
  // the address that the picture leads to.
  const [signed] = await Promise.all([inviter.waitForRequest(/getWXPicture/), button(inviter, '下一张').tap()])
  const poster = new URL(signed.url()).searchParams.get('page')!
  await openRoute(inviter, '/wanfajieshaoDetail?img=images/logo.png')
  await button(inviter, '复制链接').tap()
  await inviter.getByText('复制成功').waitFor()
  const link = await inviter.evaluate(() => navigator.clipboard.readText())

  // The friend looks around before he logs in.
  const { page: friend } = await openApp(routeOf(link))
  await keepPlace(friend)
  await friend.getByRole('heading', { name: '新人区' }).waitFor()
  // The link's route is gone by the time he logs in, so the app must have remembered the inviter
  // in between.
  await openRoute(friend, '/shoplist')
  await friend.getByRole('heading', { level: 3 }).first().waitFor()
  await openRoute(friend, '/denglu')
  await register(friend, '13912340061')

  const { page: other } = await openApp(routeOf(poster))
  await keepPlace(other)
  await other.getByRole('heading').first().waitFor()
  await openRoute(other, '/denglu')
  await register(other, '13912340062')

  // The friend's first order. The other guest buys nothing and serves as the counterpart below.
  await buy(friend, tissues)
  await openRoute(inviter, '/returnCommission')
  // New users are listed by the last four digits of their number, here 0061.
  const rebate = inviter.getByRole('article').filter({ hasText: '用户0061' })
  await rebate.getByText('待发放').waitFor()
  await rebate.getByText('+0.03').waitFor()
  // With one rebate pending, the total must equal the single entry, 0.03.
  await inviter.getByText('待发放返佣').getByText('0.03').waitFor()
  await shot(inviter, 'rebates')
  await inviter.getByText('推广人数').tap()
  const friends = inviter.getByRole('dialog', { name: '好友列表' })
  await friends.getByRole('row', { name: /用户0061.*已购/ }).waitFor()
  // Exactly one row: the guest of the poster is a friend too, is not listed twice, and counts as
  // one who has not bought.
  await expect.poll(() => friends.getByRole('row', { name: /用户0062.*未购/ }).count()).toBe(1)
})
