/** Banks: name, the start of the codes of its branches, and what it lacks or needs. */
export const banks = `
中国工商银行 102
中国农业银行 103
中国银行 104
中国建设银行 105
交通银行 301
中信银行 302
中国光大银行 303
华夏银行 304
中国民生银行 305
广发银行 306
平安银行 307
招商银行 308
兴业银行 309
浦发银行 310
北京银行 313 branch
宁波银行 314 branch
中国邮政储蓄银行 403
深圳农村商业银行 402 branch
微众银行 323 personal
`
  .trim()
  .split('\n')
  .map(line => {
    const [name, code, more] = line.split(' ')
    return { name, code, needBankBranch: more === 'branch', isForPersons: more === 'personal' }
  })

/** Kinds of business by their codes, in groups. */
const trades = {
  餐饮: { 5811: '宴会承办', 5812: '餐馆、就餐场所', 5813: '酒吧、茶馆、咖啡馆', 5814: '快餐店' },
  零售: { 5411: '超市、便利店', 5422: '水果生鲜', 5441: '糖果及坚果', 5462: '面包糕饼', 5992: '花店' },
  生活服务: { 7230: '美容美发', 7298: '保健及美容', 7210: '洗衣' },
  休闲娱乐: { 7911: '歌舞厅、KTV', 7994: '游戏厅', 7832: '电影院' },
}
/** Merchants without a business licence can only sell these. */
const small = { 零售: trades.零售, 餐饮: { 5814: '快餐店' } }
const rowsOf = (groups: Record<string, Record<string, string>>) =>
  Object.fromEntries(
    Object.entries(groups).map(([name, kinds]) => [name, Object.entries(kinds).map(([mccCd, mercClsNm]) => ({ mccCd, mercClsNm }))]),
  )
export const tradesFor = (mccType?: string) => rowsOf(mccType === '3' ? small : trades)
