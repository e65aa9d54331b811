import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, openRoute } from './user'

test('a member swaps points for a product, sends it elsewhere, and confirms another parcel', async () => {
  const app = await openAsBuyer()
  const { page } = app
  const sent = (action: RegExp) => {
    const requests: string[] = []
    page.on('request', request => action.test(request.url()) && requests.push(request.postData() ?? ''))
    return requests
  }
  await openRoute(page, '/mbrDetail?id=101')
  await page.getByRole('button', { name: '积分兑换' }).tap()
  await page.getByText('120积分').waitFor()
  await page.getByText('黄铜小火锅').tap()
  await button(page, '立即兑换').tap()
  await page.getByText('积分不足，无法兑换！').waitFor()
  await page.goBack()
  await page.getByText('红油火锅底料一袋').tap()
  await button(page, '立即兑换').tap()

  // The address that the user picks has been deleted meanwhile, so he is asked again.
  const sheet = page.getByRole('dialog', { name: '选择收货地址' })
  await page.route(/action=selectAddress&/, route => route.fulfill({ json: { rspCode: 0, data: [] } }))
  await sheet.getByText('海岸城').tap()
  await page.getByText('请选择收货地址！').waitFor()
  await page.unrouteAll()
  await sheet.getByText('海岸城').tap()
  await sheet.waitFor({ state: 'hidden' })
  await page.getByLabel('留言').fill('少辣 & 100%')
  // As if it were his first order: the server refuses to list any before.
  const orders = sent(/viporder\/save/)
  const none = { code: 601, msg: '暂无积分订单', data: null }
  await page.route(/viporder\/list/, route => (orders.length ? route.abort() : route.fulfill({ json: none })))
  // The message is still there after a visit to the address book.
  await page.getByRole('button', { name: /^广东省.*海岸城/ }).tap()
  await button(sheet, '新增收货地址').tap()
  await page.waitForURL(/#\/myAddrEdit/)
  await button(page, '返回').first().tap()
  await sheet.getByText('海岸城').tap()
  await sheet.waitFor({ state: 'hidden' })
  expect(await page.getByLabel('留言').inputValue()).toBe('少辣 & 100%')

  // The points are spent, but the answer is lost, and the next looks fail as well. The user reloads the page and tries again.
  await during(app, 'slow=1000,viporder/save;drop=viporder/save', async () => {
    await button(page, '立即兑换').dblclick()
    await page.getByText('这次提交可能已经成功').waitFor()
  })
  // Then his orders are refused once more: now his points tell that he has got the goods.
  await page.unrouteAll()
  await page.route(/viporder\/list/, route => route.fulfill({ json: none }), { times: 2 })
  await page.reload()
  await sheet.getByText('海岸城').tap()
  await sheet.waitFor({ state: 'hidden' })
  await page.getByText('您有60积分').waitFor()
  await button(page, '立即兑换').tap()
  await page.getByText('您上次的提交已经成功').waitFor()
  await shot(page, 'points-again')
  await button(page, '不用了').tap()
  await page.getByText('兑换成功！').waitFor()
  expect(orders.map(order => JSON.parse(order)[0])).toMatchObject([{ productid: 901, number: 1, price: 60, remarks: '少辣 & 100%' }])
  await page.getByRole('article').first().tap()
  await button(page, '修改地址').waitFor()
  await shot(page, 'points-order')

  const changes = sent(/viporder\/edit/)
  await button(page, '修改地址').tap()
  // The picked address is gone here as well.
  await page.route(/action=selectAddress&/, route => route.fulfill({ json: { rspCode: 0, data: [] } }), { times: 1 })
  await page.getByText('皇庭国商购物广场').tap()
  await page.getByText('请选择收货地址！').waitFor()
  await page.getByText('皇庭国商购物广场').tap()
  await page.getByText(/福田区 福华三路118号/).waitFor()
  await page.reload()
  await page.getByText(/福田区 福华三路118号/).waitFor()
  const change = { deliveryid: 505, addr: '广东省深圳市福田区  福华三路118号皇庭国商购物广场办公楼1806' }
  expect(changes.map(change => JSON.parse(change))).toMatchObject([change])
  // Who picks it again may have corrected it in the book.
  await button(page, '修改地址').tap()
  await page.getByText('皇庭国商购物广场').tap()
  await expect.poll(() => changes.map(change => JSON.parse(change))).toMatchObject([change, change])

  // Back leads past the product to the mall, which shows the points that are left.
  await page.goBack()
  await page.getByText('会员兑换订单').waitFor()
  await page.goBack()
  await page.getByText('60积分').first().waitFor()
  await button(page, '我的订单').tap()
  const parcel = page.getByRole('article').filter({ hasText: '鸡翅木筷子十双' })
  await parcel.getByText('待收货').waitFor()
  await parcel.tap()
  await button(page, '查看物流').tap()
  await page.getByText('物流公司：').waitFor()
  await page.goBack()
  await during(app, 'refuse,viporder/edit', async () => {
    await button(page, '确认收货').tap()
    await button(page, '确定').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await button(page, '确认收货').tap()
  await button(page, '确定').tap()
  await button(page, '已收货').waitFor()
  expect(await button(page, '修改地址').count()).toBe(0)
  await page.goBack()
  await parcel.getByText('已完成').waitFor()
})

test('an order that is found only at the second look has its shop all the same', async () => {
  const { page } = await openAsBuyer()
  await openRoute(page, '/mbrDetail?id=101')
  await page.getByRole('button', { name: '积分兑换' }).tap()
  await button(page, '我的订单').tap()
  await page.route(/viporder\/\d+/, route => route.fulfill({ json: { code: 200, data: [] } }), { times: 1 })
  await page.getByRole('article').filter({ hasText: '鸡翅木筷子十双' }).tap()
  await page.getByText('获取积分订单失败！').waitFor()
  await button(page, '点击重试').tap()
  await button(page, '联系商家').waitFor()
})

test('who has no card at a shop is led to one', async () => {
  const { page } = await openAsBuyer('/scoreShop?cid=102')
  await button(page, '成为会员').waitFor()
  await page.getByText('随行茶杯').tap()
  await page.waitForURL(/#\/mbrDetail\?id=102/)
  const offer = page.getByRole('dialog', { name: '升级为会员' })
  await offer.waitFor()
  // He gets it, though at first it can't be read.
  await page.route(/selectOne/, route => route.fulfill({ json: { code: 0, data: null } }), { times: 1 })
  await button(offer, '立即升级').tap()
  await page.getByText('获取会员信息失败！').waitFor()
  expect(await page.getByText('绑定会员失败！').count()).toBe(0)
  await button(page, '点击重试').tap()
  await page.getByText('茶友会员').waitFor()
})
