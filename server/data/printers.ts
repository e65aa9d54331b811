/** A cloud printer of a shop: in the front of the house 1 prints tickets and 2 stickers for cups. */
const printer = (id: number, companyId: number, name: string, type: 0 | 1 | 2) => ({ id, companyId, name, type })

export const samplePrinters = () => [
  printer(1, 101, '前台小票机', 1),
  printer(2, 101, '热菜间', 0),
  printer(3, 101, '凉菜间', 0),
  printer(4, 102, '收银台小票机', 1),
  printer(5, 102, '杯贴机', 2),
]
