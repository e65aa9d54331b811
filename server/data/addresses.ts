/**
 * Makes the sample delivery addresses of three users. sampleAddresses builds new objects at each
 * call, so one state can change its rows without touching another's.
 */
const districts = { 福田区: 440304, 南山区: 440305, 盐田区: 440308 }

/**
 * The way also decides the form of the number: '0' puts +86 before it, '1' leaves it bare, and
 * rows that override mobile keep to the same form. The district gives both name and code, so 南山区
 * ends in 440305.
 */
const address = (
  id: number,
  userId: number,
  way: '0' | '1',
  district: keyof typeof districts,
  place: string,
  lon: number,
  lat: number,
  selected = 0,
) => ({
  id,
  userId,
  name: '林小鹿',
  sex: 2,
  mobile: way === '0' ? '+86 13800132046' : '13800132046',
  area: `广东省,深圳市,${district}`,
  areaCode: `440000,440300,${districts[district]}`,
  /** Street, place and house number. */
  address: place,
  lon,
  lat,
  way: way as string,
  postalCode: 0 as number | string,
  selected,
})
export const sampleAddress = address(0, 0, '0', '南山区', '', 0, 0)

/** What is brought needs a place on the map; what is sent has its default. */
export const sampleAddresses = () => [
  address(501, 1028846, '0', '南山区', '文心五路33号%|%海岸城购物中心%|%1203', 113.9369, 22.5166),
  address(502, 1028846, '0', '盐田区', '深盐路2138号%|%沙头角广场%|%5栋', 114.2381, 22.5561),
  address(503, 1028846, '1', '南山区', '科技园北区%|%清华信息港%|%B座 3-502', 113.9452, 22.5529, 1),
  address(504, 1028846, '1', '南山区', '桃园路1号%|%西海明珠%|%2单元', 113.9297, 22.5325),
  address(505, 1028846, '0', '福田区', '福华三路118号%|%皇庭国商购物广场%|%办公楼1806', 114.0622, 22.5352),
  {
    ...address(506, 1020017, '1', '福田区', '景田北街12号%|%景田花园%|%3栋602', 114.0446, 22.5541, 1),
    name: '周海宁',
    mobile: '13800132017',
  },
  {
    ...address(507, 1036152, '0', '南山区', '后海大道2388号%|%怡化金融科技大厦%|%12楼前台', 113.9421, 22.5201),
    name: '老魏',
    sex: 1,
    mobile: '+86 13800136152',
  },
]
