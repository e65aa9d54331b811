/*
 * Visits the pages that are mainly read, along with the complaint form, the agent form and the
 * bench for test users. Forms are judged by the request that the browser sends, lists and articles
 * by what stands on the page after going back. Several tests lean on the browser history: a page
 * that adds an entry too many makes the next `goBack` end in the wrong place. Waits for a request
 * are set up before the tap that causes it.
 */
import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, openRoute, skipNews } from './user'

/**
 * The values come back decoded, so they can be compared directly with what was typed.
 */
const valuesOf = (request: Request) => new URL(request.url()).searchParams

test('a complaint reaches the platform as it was typed, once', async () => {
  const app = await openAsBuyer('/mymine')
  const { page } = app
  await button(page, '投诉与建议').tap()
  await page.getByRole('button', { name: '核销码在哪里？' }).tap()
  await page.getByText('最上面就是核销码').waitFor()
  await button(page, '知道了').tap()
  await button(page, '投诉与建议').tap()

  // Nothing has been chosen yet, so the form has to stop with an alert about the type.
  await button(page, '提交').tap()
  await page.getByRole('alert').getByText('请选择类型！').waitFor()
  await button(page, '请选择类型').tap()
  await button(page, '其他（请注明）').tap()
  // A locator is looked up anew at each use, so this one still works after the reload and on the
  // reopened form.
  const words = page.getByRole('textbox', { name: '问题描述' })
  // The line break, quotes, `%`, `&`, `#`, `+` and `?` test the encoding. A bare `+`, for example,
  // would be read back as a space.
  const complaint = '好(急)。100% & #3号店：\n"少送"一份+饮料?'
  await words.fill(complaint)
  await during(app, 'refuse', async () => {
    await button(page, '提交').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  expect(await words.inputValue()).toBe(complaint)
  // Leaving and reloading drops what the page held in memory, so both the type and the text have
  // to be restored from something that outlasts it.
  await page.goBack()
  await page.reload()
  await button(page, '投诉与建议').tap()
  await button(page, '其他（请注明）').waitFor()
  expect(await words.inputValue()).toBe(complaint)
  await shot(page, 'complaint')

  // Collecting starts after the refused attempt, so that request is not counted.
  const sent: Request[] = []
  page.on('request', request => void (request.url().includes('saveMallCustService') && sent.push(request)))
  // The answer takes 400 ms, which leaves the second click time to land while the first request is
  // still open.
  await during(app, 'slow=400', async () => {
    await button(page, '提交').dblclick()
    await page.getByText('提交成功！').waitFor()
  })
  // Comparing the whole list checks two things at once: one request was sent, and its text is
  // unchanged.
  expect(sent.map(request => valuesOf(request).get('description'))).toEqual([complaint])
  expect(valuesOf(sent[0]).get('title')).toBe('其他（请注明）')
  expect(await words.inputValue()).toBe('')
})

test('a rule is read in the place of the list, and back leads to the list', async () => {
  const { page } = await openApp('/mymine')
  await skipNews(page)
  await button(page, '平台规则').tap()
  // The ways back are functions, so neither runs before its turn. The second round needs the first
  // to have really returned to the list.
  for (const back of [() => page.goBack(), () => button(page, '返回').first().tap()]) {
    await button(page, '用户注册协议').tap()
    await page.getByText('一个手机号对应一个账号').waitFor()
    await back()
    await button(page, '隐私条款').waitFor()
  }
  // A single step back now has to reach the personal page. Entries left over from the two rules
  // would show a rule or the list instead.
  await page.goBack()
  await page.getByText('个人中心').waitFor()
})

test('a list of articles comes back as it was, and anew for another place', async () => {
  const { page } = await openApp('/wcpContentDBList', { local: 'rows=60' })
  const more = button(page, '更多')
  await more.first().tap()
  await page.getByRole('heading', { name: '快乐活动 | 线下活动' }).waitFor()
  const cards = page.getByRole('link', { name: '下午三点，去半山喝一杯' })
  await cards.first().waitFor()
  // The tap on the last card may scroll further by itself, which is why the check after the return
  // asks for more than 1500 and not for exactly 2000.
  await page.evaluate('scrollTo(0, 2000)')
  await page.waitForTimeout(300)
  await cards.last().tap()
  await page.waitForURL('**/#/wcpContentView?id=*')
  await page.goBack()
  await cards.last().waitFor()
  expect(await page.evaluate('scrollY')).toBeGreaterThan(1500)

  await page.goBack()
  await more.last().tap()
  await page.getByRole('heading', { name: '快乐活动 | 线上活动' }).waitFor()
  await page.getByText('产地直发：高山苹果开团了').first().waitFor()
  // The count is taken after an article of the new list has appeared, so zero cannot come from a
  // page that is still empty.
  expect(await cards.count()).toBe(0)
})

test('the only text of a shop’s channel opens at once, and the way back passes the channel by', async () => {
  const { page } = await openApp('/openwithwx')
  await openRoute(page, '/wcpSPContentList?cid=101&lt=3')
  await page.getByText('总店协助看铺，测算客流。').waitFor()
  await expect.poll(() => page.title()).toContain('巷口老火锅')
  // One step back has to skip the channel's list and land on the page before it. The title, which
  // carried the shop's name, has to change back too.
  await page.goBack()
  await page.getByText('请在微信客户端打开链接').waitFor()
  expect(await page.title()).toBe('禾木集')
})

test('an agent applies for his region', async () => {
  const { page } = await openApp('/wcpSubmitInfo?lt=2')
  await page.getByRole('textbox', { name: '公司名称' }).fill('山南商贸')
  await page.getByRole('textbox', { name: '联系人' }).fill('王芳')
  await page.getByRole('textbox', { name: '手机号码' }).fill('13800138000')
  // Everything except the region is filled in, so the alert has to be about the region.
  await button(page, '提交').tap()
  await page.getByRole('alert').getByText('地区不能为空！').waitFor()
  await button(page, '选择城市').tap()
  await page.getByRole('dialog').getByRole('button', { name: '福田区' }).tap()
  // The wait begins before the tap and is awaited after it. The `lt=2` of the address has to come
  // out as type 2, and the tapped district with its province and city.
  const sent = page.waitForRequest(/exhibitionEnter/)
  await button(page, '提交').tap()
  expect((await sent).postDataJSON()).toMatchObject({ type: 2, companyname: '山南商贸', companysite: '广东省-深圳市-福田区' })
  await page.getByText('代理商信息提交成功！').waitFor()
  await button(page, '选择省份').waitFor()
})

test('the bench opens for test users, and for nobody else', async () => {
  // A buyer opened without a chosen number is turned away, while the number given below is let in.
  const { page: other } = await openAsBuyer('/mtt')
  await other.getByText('这里只对测试用户开放').waitFor()

  const { page } = await openAsBuyer('/myService', { user: '13800133370' })
  // The push service of the phone app.
  await page.evaluate(() => {
    const plugin = { init: (ready: () => void) => ready(), getRegistrationID: (answer: (id: string) => void) => answer('A1') }
    Object.assign(window, { JPush: plugin })
  })
  await button(page, 'tt').tap()
  await page.getByText('RegistrationID: A1').waitFor()
  const push = (alert: string, to: string) =>
    page.evaluate(detail => void document.dispatchEvent(new CustomEvent('jpush.receiveNotification', { detail })), {
      alert,
      extras: { page: to },
    })
  // A push to an unknown page is merely listed on the bench, whereas the next one, with a known
  // page, moves the user there.
  await push('没有这一页', '/nowhere')
  await page.getByText('[前台] 没有这一页').waitFor()
  await push('新活动', '/wcpContentList?lt=1')
  await page.getByRole('heading', { name: '快乐活动' }).waitFor()
  await page.goBack()

  await button(page, '检测app安装').tap()
  await page.getByText('com.tencent.mm false').waitFor()
  await button(page, '确认收款').tap()
  await page.getByText('请进行微信登录！').waitFor()
  await button(page, '地市和区县').tap()
  const chooser = page.getByRole('dialog')
  // Part of the city's name in Latin letters has to find 深圳市. The province is not tapped, yet it
  // stands in the result.
  await chooser.getByRole('textbox').fill('shenz')
  for (const name of ['深圳市', '南山区', '确定']) await chooser.getByRole('button', { name }).tap()
  await page.getByText('地市 广东省 深圳市 南山区').waitFor()
  await button(page, '特价限购').tap()
  await button(page, '知道了').tap()
  await button(page, '加盟优势').tap()
  await page.getByText('总店协助看铺，测算客流。').waitFor()
  await page.goBack()
  await button(page, '大屏数据').tap()
  await page.getByText('37%').first().waitFor()
  await expect.poll(() => page.getByRole('listitem').first().textContent()).toContain('2张小明')
  await page.goBack()
  await button(page, '客户服务').tap()
  await button(page, '打开官网').tap()
  await page.getByRole('heading', { name: '禾木集官网' }).waitFor()
})
