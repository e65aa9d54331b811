import { randomInt, randomUUID } from 'node:crypto'
import { LedgerType } from '@/services/terms'
import { newcomer, type UserRow } from '../data/users'
import { nextId } from '../lists'
import { book } from '../wallet/ledger'
import { type Asked, type Operations, refuse, Whole } from '../operation'
import { cookieOf, issueToken, sessionCookie } from '../sessions'
import type { State } from '../state'

// ---- SMS codes ----

const codesPerDay = 20
const lifeOfCode = 5 * 60_000
const triesPerCode = 5

/** No SMS leaves the local run: the code stands in the terminal. Answers when the codes of the day were sent. */
function sendCode(mobile: string, { codes }: State) {
  if (!/^1\d{10}$/.test(mobile)) refuse('请输入有效手机号')
  const today = new Date().toDateString()
  const earlier = (codes.get(mobile)?.sent ?? []).filter(({ time }) => new Date(time).toDateString() === today)
  if (earlier.length >= codesPerDay) refuse('今日获取验证码次数已达上限，请明天再试')

  const code = String(randomInt(1e6)).padStart(6, '0')
  const sent = [...earlier, { time: Date.now() }]
  codes.set(mobile, { code, until: Date.now() + lifeOfCode, tries: 0, sent })
  console.log(`SMS code for ${mobile}: ${code}`)
  return sent
}

/** Only the last code counts, once, for a while and for a few tries. */
export function useCode(mobile: string, code: string, { codes }: State) {
  const last = codes.get(mobile)
  if (!last?.code || last.until < Date.now() || last.tries >= triesPerCode) return refuse('验证码已失效，请重新获取')
  if (last.code !== code) {
    last.tries++
    refuse('验证码错误')
  }
  last.code = ''
}

/** What was proven by a code a moment ago, for one purpose. It counts once, like the code itself. */
export function useProof(mobile: string, purpose: number, { userId }: Asked, { proofs }: State) {
  const proof = proofs.get(mobile)
  if (proof?.userId !== userId || proof.purpose !== purpose || proof.until < Date.now()) refuse('请先验证商户绑定手机号')
  proofs.delete(mobile)
}

// ---- Who logs in ----

const userOf = (id: unknown, { users }: State) => users.find(user => user.id === Number(id)) ?? refuse('用户不存在')

/** Whoever comes for the first time is registered by that, and gets a bonus: a number or a WeChat account once, also when it leaves and comes again. */
function register(login: string, state: State, mobile = ''): UserRow {
  const user = newcomer(nextId(state.users), mobile)
  state.users.push(user)
  if (!state.welcomed.has(login)) book('purse', { userId: user.id, type: LedgerType.welcome, money: 5, remark: '新人注册红包' }, state)
  state.welcomed.add(login)
  return user
}
const userByMobile = (mobile: string, state: State) => state.users.find(user => user.mobile === mobile) ?? register(mobile, state, mobile)
const userByWechat = (unionid: string, state: State) =>
  state.users.find(user => user.userloginList.some(login => login.unionid === unionid))

/** Plays WeChat: a login code names its user before the dot. Like a real code it counts once. */
function unionidOf(code: string, { usedCodes }: State): string {
  const [unionid, once] = code.split('.')
  if (!unionid || !once || usedCodes.has(code)) refuse('微信授权已失效，请重新授权')
  usedCodes.add(code)
  return unionid
}

const loggedIn = ({ id, mobile }: UserRow, state: State) => ({ tokenInfo: issueToken(state, 'personal', id), user: { id, mobile } })

/** What a merchant's login tells of his shop. */
function companyOf(companyId: number, { shops, papers }: State) {
  const shop = shops.find(({ id }) => id === companyId)
  if (!shop) return undefined
  const { companyName, companyLogo, shopType, takeOutSwitch, posSwitch } = shop
  const { leadingTel, wxWithdrawClientUserId, alipayWithdrawClientUserId } = { ...papers.find(paper => paper.companyId === companyId) }
  return { companyName, companyLogo, shopType, takeOutSwitch, posSwitch, leadingTel, wxWithdrawClientUserId, alipayWithdrawClientUserId }
}

export const loginOperations: Operations = {
  'main_user/sendCode': {
    signed: ['companyId', 'mobile', 'appId', 'timestamp'],
    answer: ({ params }, state) => new Whole({ rspCode: 1, data: { pmap: sendCode(params.mobile ?? '', state) } }),
  },

  'main_user/yzMobileCode': {
    owner: 'userId',
    signed: ['userId', 'mobile', 'code', 'appId', 'timestamp'],
    answer({ params: { mobile = '', code = '', type }, userId }, state) {
      useCode(mobile, code, state)
      if (type) state.proofs.set(mobile, { userId, purpose: Number(type), until: Date.now() + lifeOfCode })
    },
  },

  'POST auth/login-by-phone': {
    answer({ body }, state) {
      const { phone, code } = body as { phone: string; code: string }
      useCode(phone, code, state)
      return loggedIn(userByMobile(phone, state), state)
    },
  },
  'POST auth/login-by-account': {
    answer({ body, channel }, state) {
      const { username, password } = body as { username: string; password: string }
      const account = state.accounts.find(row => row.role === channel && row.username === username)
      if (!account || account.password !== password) return refuse('账号或密码错误')
      const { id, companyId, mobile } = account
      const tokenInfo = issueToken(state, account.role, id)
      const data = { tokenInfo, user: { id, mobile, username, companyId }, company: companyOf(companyId, state) }
      return new Whole({ data }, account.role === 'merchant' ? cookieOf(tokenInfo) : {})
    },
  },

  // The page that WeChat would show agrees at once and sends the user back, with its answer before the "#".
  'GET auth/auth-param': {
    answer() {
      const state = randomUUID()
      return { appId: 'local', state, requestUrl: `/?code=xiaolu.${randomUUID()}&state=${state}#/wxCallback` }
    },
  },
  'POST auth/userLogin': {
    answer({ body }, state) {
      const unionid = unionidOf((body as { code: string }).code, state)
      const user = userByWechat(unionid, state) ?? register(unionid, state)
      if (!user.userloginList.length) user.userloginList.push({ unionid })
      return loggedIn(user, state)
    },
  },
  // The token of the one-tap login stands for the number of the phone; here it is the number.
  'POST wy': {
    answer({ params }, state) {
      if (!/^1\d{10}$/.test(params.token ?? '')) refuse('本机号码校验失败')
      const { id, mobile } = userByMobile(params.token!, state)
      return new Whole({ data: { data: { id, mobile } } }, sessionCookie(state, id))
    },
  },

  // A login by WeChat that waits for its user, and for a number where the deployment wants one.
  'POST wx': {
    answer({ body }, state) {
      const unionid = state.waitingLogins.get(Number((body as { bId: number }).bId)) ?? refuse('登录已失效，请重新登录')
      const user = userByWechat(unionid, state) ?? register(unionid, state)
      if (!user.userloginList.length) user.userloginList.push({ unionid })
      return new Whole({ data: user.id }, sessionCookie(state, user.id))
    },
  },
  'main_user/yzCode': {
    signed: ['companyId', 'mobile', 'code', 'appId', 'timestamp'],
    owner: 'userId?',
    answer({ params: { mobile = '', code = '', userId, bid } }, state) {
      useCode(mobile, code, state)
      if (!userId) {
        const user = userByMobile(mobile, state)
        const unionid = state.waitingLogins.get(Number(bid))
        if (unionid) user.userloginList = [{ unionid }]
        return new Whole({ data: user }, sessionCookie(state, user.id))
      }
      const user = userOf(userId, state)
      if (state.users.some(other => other !== user && other.mobile === mobile))
        return new Whole({ rspCode: -21, rspMsg: '该手机号已被注册或绑定' })
      return Object.assign(user, { mobile })
    },
  },
  'POST auth/wx-access-token': {
    answer({ body }, state) {
      const unionid = unionidOf((body as { code: string }).code, state)
      return { access_token: unionid, openid: `openid-${unionid}` }
    },
  },
  'GET auth/getUserOpenId': {
    owner: 'userId',
    answer: ({ userId, hasProviders }) => (hasProviders ? { openId: `local-${userId}` } : refuse('微信支付暂时无法使用')),
  },
  'main_user/AppWxbd': {
    owner: 'userId',
    signed: ['unionid', 'userId', 'openid', 'appId', 'timestamp'],
    answer({ params: { unionid = '', userId, openid = '' } }, state) {
      const user = userOf(userId, state)
      const other = userByWechat(unionid, state)
      if (other && other !== user) refuse('该微信已绑定其他账号')
      Object.assign(user, { userloginList: [{ unionid }], wxgghopenid: openid })
    },
  },

  // A user says that this is his phone. A guest who asks whose it is gets that user's session.
  'main_userapp/getUserApp': {
    owner: 'userId?',
    signed: ['uuid', 'appId', 'timestamp'],
    answer({ params: { uuid = '', userId: teller } }, state) {
      if (teller) return void state.phones.set(uuid, Number(teller))
      const userId = state.phones.get(uuid)
      return userId ? new Whole({ data: { userId } }, sessionCookie(state, userId)) : { userId: 0 }
    },
  },

  // ---- What follows a login ----

  'main_user/userDetail': {
    owner: 'id',
    signed: ['id', 'appId', 'timestamp'],
    answer({ userId }, state) {
      const { deleteStatus: _deleteStatus, ...user } = userOf(userId, state)
      return user
    },
  },
  'main_user/updateUserLastLoginTime': { owner: 'userId', signed: ['userId', 'appId', 'timestamp'], answer: () => null },
  'main_user/getIpAddress': { answer: () => ({ ip: '127.0.0.1' }) },
  'main_shareLog/getShareLog': {
    owner: 'userId',
    answer: ({ userId }, { sharers }) => ({ shareUserId: sharers.get(userId) ?? refuse('没有分享记录') }),
  },
  'main_promoteoruser/savegpromoteoruser': {
    owner: 'userId?',
    signed: ['appId', 'userId', 'promoteId', 'timestamp'],
    answer({ userId, params }, state) {
      if (userId) userOf(userId, state).promote_qrcode_id ||= Number(params.promoteId)
    },
  },
  'product_goodtype/SaveTypesUser': {
    role: 'personal',
    answer({ body, userId }, { scannedTypes }) {
      for (const { productTypeId } of body as { productTypeId: number }[]) scannedTypes.add(`${userId}-${productTypeId}`)
    },
  },
  'main_shareLog/saveShareLog': {
    owner: 'userId',
    signed: ['shareUserId', 'userId', 'appId', 'timestamp'],
    answer({ params, userId }, state) {
      const { id, contact } = userOf(params.shareUserId, state)
      if (id === userId) return
      state.sharers.set(userId, id)
      userOf(userId, state).shareuser ??= { id, contact }
    },
  },
}
