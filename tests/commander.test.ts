/*
 * Follows a commander through her levels: reaching one by filling a group, reading her commission,
 * and applying by a link. The tests read levels and tasks from the regcommander page and compare
 * them before and after a purchase. Requests named UpdateSpellUserRank are what raises a level, so
 * one test counts them and another loses the answer to one.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { chooseSpecs, openAsBuyer, pay } from './buyer'
import { button, openRoute } from './user'

const haining = '13800132017'

test('a commander fills her last case and gets the next level, asked for once', async () => {
  const app = await openAsBuyer('/', { user: haining })
  const { page } = app
  let asked = 0
  // Counts the requests for a higher level from the start, before any page that could send one is
  // opened.
  page.on('request', request => void (request.url().includes('UpdateSpellUserRank') && asked++))
  await openRoute(page, '/regcommander')
  await page.getByText('升级为金牌团长还剩2个任务待完成').waitFor()
  await shot(page, 'commander-home')

  // The pop with the commander's figures is still open when she comes back from a draw, and Back closes it.
  await button(page, '4 已开奖(个)').tap()
  const cases = page.getByRole('dialog', { name: '已开奖（4个）' })
  await cases.getByRole('article').filter({ hasText: '高山苹果五斤' }).getByRole('link').tap()
  await page.getByText('第45期抽奖').first().waitFor()
  // Going back has to restore the dialog as well as the page; the second step back then closes the
  // dialog and stays on the page.
  await page.goBack()
  await cases.waitFor()
  await page.goBack()
  await cases.waitFor({ state: 'hidden' })
  await page.getByText('老团长').first().waitFor()

  await button(page, '1 开奖中(个)').tap()
  // This group lacks one person, so the purchase that follows completes it and with it her last
  // tasks.
  await page.getByRole('dialog').getByRole('article').filter({ hasText: '还差1人' }).getByRole('link').tap()
  await chooseSpecs(page)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(page)
  // Neither the first visit nor the purchase may ask for the level. It is asked for on the next
  // visit, which makes it one.
  expect(asked).toBe(0)

  await openRoute(page, '/regcommander')
  await page.getByText('恭喜您成为金牌团长').waitFor()
  await button(page, '知道了').tap()
  await page.getByText('第3级').waitFor()
  // The group filled above has moved from those being drawn to those drawn: four before, five now.
  await button(page, '5 已开奖(个)').waitFor()
  await page.getByText('可建团30个').waitFor()
  expect(asked).toBe(1)

  await button(page, '新建团').tap()
  // The link carries the 30 groups that her new level allows, the same number as on the page.
  await page.waitForURL(/kuaipinqu\?lp=10&gwhcnt=30/)
  await page.goBack()
  await page.getByText('第3级').waitFor()
  await button(page, '返回').tap()
  await page.getByRole('heading', { name: '个人中心' }).waitFor()
})

test('what a commander has earned is the sum of what is listed; from there she comes back to her level', async () => {
  const { page } = await openAsBuyer('/regcommander', { user: haining })
  await button(page, '管理团').tap()
  await button(page, '佣金明细').tap()
  const shares = page.getByRole('article').filter({ hasText: '查看详情' })
  await shares.first().waitFor()
  for (const state of ['已发放', '待发放']) {
    const texts = await shares.filter({ hasText: state }).allInnerTexts()
    // Takes the amount after the plus sign from each entry: "+1.20" and "+0.35" make 1.55. An
    // entry without such an amount gives NaN, and then the wait below finds nothing and fails.
    const sum = texts.reduce((sum, text) => sum + Number(/\+(\d+\.\d\d)\b/.exec(text)?.[1]), 0)
    // The inner search looks for the number inside the element with the label. toFixed removes the
    // remainders of adding fractions, and Number drops closing zeros, so 1.50 is looked for as
    // "1.5".
    await page
      .getByText(`${state}佣金`)
      .getByText(String(Number(sum.toFixed(2))))
      .waitFor()
  }

  await shares.first().getByRole('link').tap()
  await page.getByRole('heading', { name: /^第\d+期抽奖$/ }).waitFor()
  await page.goBack()
  await shares.first().waitFor()
  // Back from the details, this button must lead to the level, not step by step through the pages
  // visited before.
  await button(page, '返回').tap()
  await page.getByText('我的权益').waitFor()
})

test('whose answer gets lost has his level all the same; from there he finds the commanders of his friends', async () => {
  const app = await openAsBuyer()
  const { page } = app
  // The request goes out but its answer does not arrive. The page must show the level all the
  // same, so it cannot rely on that answer alone.
  await during(app, 'drop=UpdateSpellUserRank', async () => {
    await openRoute(page, '/regcommander')
    await page.getByText('第1级').waitFor()
  })

  await openRoute(page, '/headgwlist?hid=1036388')
  await button(page, '更多团长').tap()
  await page.getByRole('navigation', { name: '好友团长' }).getByRole('button', { name: '金牌团长 何师姐' }).tap()
  await page.getByRole('article').filter({ hasText: '闽南花生酥一盒' }).waitFor()
  await page.goBack()
  await page.getByText('ID：1036388').waitFor()
})

test('a level that a link names is given to who has reached it', async () => {
  const { page } = await openAsBuyer('/', { user: '13800131502' })
  const apply = button(page, '申请成为团长')
  await openRoute(page, '/regchighlevel?buy=50&nrk=1')
  await apply.tap()
  // The figures of this link are too low, so the page refuses the application by itself.
  await page.getByText('请参见上方条件。你还没有达到标准，还需加油哦').waitFor()
  await button(page, '知道了').tap()

  // The figures in the link only decide whether the server is asked: it checks them itself.
  await openRoute(page, '/regchighlevel?buy=9999&gcnt=99&sell=9999&ncnt=99&crk=1&nrk=2')
  await button(page, '申请成为老团长').tap()
  // These figures pass the check of the page, but nrk=2 would skip a level for a user who has
  // none, and the server refuses.
  await page.getByText('只能逐级升级').waitFor()
  await page.getByText('还想升到更高级别?').tap()
  await page.getByRole('heading', { name: '王牌团长' }).waitFor()

  // The same high figures with nrk=1, the next level for this user, so this time the server
  // agrees.
  await openRoute(page, '/regchighlevel?buy=9999&gcnt=99&sell=9999&ncnt=99&nrk=1')
  await apply.tap()
  await page.getByText('恭喜您成为团长').waitFor()
  await button(page, '知道了').tap()
  await page.getByText('第1级').waitFor()
})
