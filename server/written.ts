/** `false` sends every number as a number. */
const someNumbersAreTexts = true

const whole = String
const money = (yuan: number) => yuan.toFixed(2)

/** Real servers send some columns of shops and orders as texts, always the same ones: a screen that compares them as they come is wrong. */
const texts: Record<string, (value: number) => string> = {
  status: whole,
  ostatus: whole,
  business: whole,
  shopType: whole,
  type: whole,
  spellType: whole,
  ccnt: whole,
  cnt: whole,
  anum: whole,
  number: whole,
  amount: money,
  payamount: money,
  allpay: money,
  price: money,
  spellprice: money,
  minPrice: money,
}
const isShopOrOrder = (row: object) => 'businessTime' in row || 'payNo' in row

/** An answer in words. */
export const written = (body: object): string =>
  JSON.stringify(body, function (this: object, name, value) {
    const isText = someNumbersAreTexts && typeof value === 'number' && name in texts && isShopOrOrder(this)
    return isText ? texts[name](value) : value
  })
