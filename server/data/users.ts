import { createHash } from 'node:crypto'
import { samplePicture } from '../system/pictures'

const consumer = (id: number, contact: string, mobile: string, face: string, tone = 'rose') => ({
  id,
  contact,
  mobile,
  headerImg: samplePicture('person', tone, face),
  sex: /woman|girl/.test(face) ? '女' : '男',
  sourceUserId: 0,
  promote_qrcode_id: 0,
  /** Who invited the user. */
  shareuser: null as { id: number; contact: string } | null,
  /** 1 for an account in use. */
  deleteStatus: 1,
  /** The outside logins bound to the account. */
  userloginList: [] as { unionid: string }[],
  wxgghopenid: '',
})
export type UserRow = ReturnType<typeof consumer>

/** A user who logs in for the first time has no more than a phone number, and with WeChat not even that. */
export const newcomer = (id: number, mobile: string): UserRow => ({
  ...consumer(id, `用户${mobile.slice(-4) || id}`, mobile, ''),
  headerImg: '',
  sex: '',
})

const haining = { id: 1020017, contact: '周海宁' }
const he = { id: 1036388, contact: '何师姐' }

export const sampleUsers = (): UserRow[] => [
  { ...consumer(1028846, '林小鹿', '13800132046', 'woman-light-skin-tone'), userloginList: [{ unionid: 'xiaolu' }] },
  // A commander: she opens group buys and invites others.
  consumer(1020017, '周海宁', '13800132017', 'woman-office-worker-light-skin-tone', 'mint'),
  consumer(1031502, '陈阿杰', '13800131502', 'man-light-skin-tone', 'sky'),
  consumer(1033370, '黄师傅', '13800133370', 'old-man-light-skin-tone', 'stone'),
  consumer(1035128, '吴小满', '13800135128', 'girl-light-skin-tone', 'butter'),
  { ...consumer(1036011, '江江', '13800136011', 'woman-student-light-skin-tone', 'sky'), shareuser: haining },
  { ...consumer(1036094, '阿May', '13800136094', 'woman-singer-light-skin-tone', 'peach'), shareuser: haining },
  { ...consumer(1036152, '老魏', '13800136152', 'man-farmer-light-skin-tone', 'mint'), shareuser: haining },
  consumer(1036388, '何师姐', '13800136388', 'woman-teacher-light-skin-tone', 'butter'),
  { ...consumer(1036540, '苏木', '13800136540', 'man-artist-light-skin-tone', 'rose'), shareuser: he },
  { ...consumer(1036721, '郑同学', '13800136721', 'man-student-light-skin-tone', 'stone'), shareuser: haining },
  { ...consumer(1036903, '罗阿姨', '13800136903', 'old-woman-light-skin-tone', 'mint'), shareuser: he },
]

/** Friends who were invited before the platform opened, and have not logged in yet. */
export const sampleGuests = (): UserRow[] => {
  const shareuser = { id: 1028846, contact: '林小鹿' }
  return [
    { ...consumer(1037015, '小北', '13800137015', 'boy-light-skin-tone', 'sky'), shareuser },
    { ...consumer(1037042, '橘子汽水', '13800137042', 'woman-light-skin-tone-curly-hair', 'peach'), shareuser },
  ]
}

/** Only the digests of passwords are known, as with a real server. */
export const digestOf = (password: string) => createHash('md5').update(password).digest('hex')

const account = (id: number, role: 'merchant' | 'platform', username: string, companyId: number) => ({
  id,
  role,
  username,
  password: digestOf(`${username}123`),
  companyId,
  mobile: `1380013${id}`,
})
export type AccountRow = ReturnType<typeof account>
/** Who works behind the counter: merchants manage their shop, operators the platform. */
export const sampleAccounts = () => [
  account(7001, 'merchant', 'xiangkou', 101),
  account(7002, 'merchant', 'banshan', 102),
  account(7003, 'merchant', 'xiguan', 115),
  account(9001, 'platform', 'platform', -7),
]
