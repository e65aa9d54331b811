// What screens offer to choose from: the server's codes with their names.

const choices = <Value extends number | string>(...named: [Value, string][]) => named.map(([value, text]) => ({ value, text }))

export const productManageClassList = choices([0, '到店'], [1, '外卖'], [2, '收银机'])
/**
 * The order is that of display, not of the codes: the second entry has the value 2, the third 1.
 */
export const upgradeList = choices([0, '充值'], [2, '充值+消费'], [1, '消费'], [3, '充值或消费'])

/** Draws, some of them by their older names. */
export const allGWTypeList = choices(
  [0, '白拿团'],
  [4, '白吃团'],
  [6, '会员商城零元购'],
  [7, '会员商城拼有奖'],
  [5, '买就送'],
  [9, '特价引流团'],
  [13, '满团开奖'],
  [15, '即时开奖'],
  [16, '优惠套餐'],
  [8, '特价引流团'],
  [12, '满团开奖'],
  [14, '即时开奖'],
  [18, '多等级抽奖'],
  [19, '一元购币(券)送抽奖'],
)

/**
 * The result follows the order of `allGWTypeList`, not of the arguments, and a number that the
 * list lacks is dropped without an error. The entries are the same objects as in the full list, so
 * changing one changes both.
 */
const among = (...types: number[]) => allGWTypeList.filter(({ value }) => types.includes(value))
/** The draws that a merchant can set up: of an online shop, and of one where the goods are fetched. */
export const GWTypeOnlineAddList = /* @__PURE__ */ among(13, 15, 18, 19)
/**
 * 12 and 14 bear the same texts as 13 and 15 above, so only the value tells them apart.
 */
export const GWTypeOfflineAddList = /* @__PURE__ */ among(12, 14, 18, 19)

/**
 * Look entries up by `type`: 1, 10 and 30 share one `name` and differ only in `dtname`. `as const`
 * keeps each row a tuple, so that `type` stays a number and the names stay strings.
 */
export const payModeList = (
  [
    [5, '余额支付', '余额支付'],
    [4, '零元支付', '零元支付'],
    [6, '购物币支付', '购物币支付'],
    [56, '会员储值', '会员储值支付'],
    [1, '微信支付', '微信小程序支付'],
    [10, '微信支付', 'H5微信小程序支付'],
    [13, '微信支付', 'H5微信云闪付支付'],
    [14, '微信支付', 'H5微信通联支付'],
    [15, '微信支付', 'H5微信沃付支付'],
    [20, '微信支付', 'APP微信小程序支付'],
    [23, '微信支付', 'APP微信云闪付支付'],
    [24, '微信支付', 'APP微信通联支付'],
    [25, '微信支付', 'APP微信沃支付'],
    [2, '支付宝支付', '支付宝小程序支付'],
    [11, '支付宝支付', 'H5支付宝支付'],
    [21, '支付宝支付', 'APP支付宝支付'],
    [30, '微信支付', '收银机微信支付'],
    [31, '支付宝支付', '收银机支付宝支付'],
    [32, '现金支付', '收银机现金支付'],
    [33, '免单支付', '收银机免单支付'],
    [34, '用劵支付', '收银机用劵支付'],
  ] as const
).map(([type, name, dtname]) => ({ type, name, dtname }))

export const wxJJOrgTypeList = choices([2, '企业'], [4, '个体工商户'], [2401, '小微商户'])
/**
 * These values are text, so a strict comparison with the number 74 fails.
 */
export const blankTypeList = choices(['74', '对公账户'], ['75', '对私账户'])
export const superAdminTypeList = choices(['65', '经营者/法人'], ['66', '经办人'])
/**
 * `id` is the position counted from 1: a row put in the middle renumbers those after it.
 */
export const personIDTypeList = [
  ['MAINLAND_IDCARD', '中国大陆居民-身份证'],
  ['OVERSEA_PASSPORT', '其他国家或地区居民-护照'],
  ['HONGKONG', '中国香港居民-来往内地通行证'],
  ['MACAO', '中国澳门居民-来往内地通行证'],
  ['TAIWAN', '中国台湾居民-来往大陆通行证'],
  ['FOREIGN_RESIDENT', '外国人居留证'],
  ['HONGKONG_MACAO_RESIDENT', '港澳居民证'],
  ['TAIWAN_RESIDENT', '台湾居民证'],
].map(([no, name], index) => ({ id: index + 1, value: `IDENTIFICATION_TYPE_${no}`, text: name }))
