import type { WcpCompanyContent } from '@/services/content/contentPages'
import type { DrawResultRow } from '@/services/groupbuy/groupBuy'
import { sampleAddresses } from './data/addresses'
import { sampleEntries, sampleYsApplications } from './data/applications'
import { sampleArticles, sampleChannels, sampleHelp } from './data/articles'
import { sampleCommanders } from './data/commanders'
import { sampleCoupons } from './data/coupons'
import { sampleMeetings } from './data/lotteries'
import { samplePapers } from './data/papers'
import { sampleTrade } from './data/products'
import { sampleTemplates } from './data/templates'
import { sampleReviews } from './data/reviews'
import { samplePrinters } from './data/printers'
import { samplePointOrders } from './data/points'
import { samplePromoted, samplePromoters } from './data/promoters'
import { sampleRewards } from './data/rewards'
import { sampleMembers } from './data/members'
import { banners, ruleTexts, samplePagePops, systemParameters } from './data/system'
import { sampleRanks, sampleStaff } from './data/staff'
import { sampleAccounts, sampleUsers } from './data/users'
import type { WxApplication } from './rows/applications'
import type { LedgerEntry, WithdrawalOrder } from './rows/ledger'
import type { PeriodOrder, GiftRow } from './rows/places'
import type { OrderRow, RefundRow, WriteOffRow } from './rows/orders'
import type { PreparedPayment, ShopRecharge } from './rows/payments'
import type { ShopEntry, ShopWithdrawal } from './rows/shopLedger'
import type { Lottery } from './rows/lotteries'
import type { Session } from './rows/session'

const seeded = (seed: number) => () => (seed = (seed * 16807) % 2147483647) / 2147483647

/** All that the server knows. It lives in memory. */
export type State = ReturnType<typeof sampleState>

/** The sample data before anybody has done anything. */
export function sampleState(now: Date) {
  const [trade, users, accounts] = [sampleTrade(now), sampleUsers(), sampleAccounts()]
  const papers = samplePapers(trade.shops, accounts)
  return {
    ...trade,
    templates: sampleTemplates(),
    periodOrders: [] as PeriodOrder[],
    gifts: [] as GiftRow[],
    /** Newest first, and how many have had a number. */
    orders: [] as OrderRow[],
    numbered: 0,
    /** Orders that were cancelled, or not paid in time. Their buyers still see them, and a shop what was to be brought: for everybody else they were never made. */
    cancelled: [] as OrderRow[],
    /** What happened before the start always went the same way. */
    luck: seeded(12),
    /** The last big prizes, newest first. */
    results: [] as (DrawResultRow & { userId: number; pstatus: number })[],
    lotteries: [] as Lottery[],
    meetings: sampleMeetings(now),
    /** Group buys that users have marked: `pid` is their gid. */
    favourites: [] as { id: number; userId: number; pid: number }[],
    users,
    /** Whose link has brought a user last. Who invited him to the platform stands in his own record, and stays. */
    sharers: new Map<number, number>(),
    /** Numbers and WeChat accounts that have had their bonus for registering. */
    welcomed: new Set(users.map(({ mobile }) => mobile)),
    coupons: sampleCoupons(users, now),
    addresses: sampleAddresses(),
    reviews: sampleReviews(trade, users, now),
    commanders: sampleCommanders(),
    accounts,
    /** What shops have told the platform of themselves. */
    papers,
    ranks: sampleRanks(),
    staff: sampleStaff(users),
    ...structuredClone({ systemParameters, ruleTexts, banners }),
    pagePops: samplePagePops(trade.products),
    /** Sessions by the value of their token. */
    tokens: new Map<string, Session>(),
    /** Whose phone it is, by its id. */
    phones: new Map<string, number>(),
    /** The last SMS code of a number, and when it got the others of the day. */
    codes: new Map<string, { code: string; until: number; tries: number; sent: { time: number }[] }>(),
    /** Numbers whose code was right, by whom and for what it was given. */
    proofs: new Map<string, { userId: number; purpose: number; until: number }>(),
    /** Authorisation codes of WeChat that have been used. */
    usedCodes: new Set<string>(),
    /** WeChat logins that wait for their user, by the id that the link carries. */
    waitingLogins: new Map([[1, 'ajie']]),
    /** What was handed over to customers, newest first, and how many of the gifts of a payment were. */
    writeOffs: [] as WriteOffRow[],
    giftsHanded: new Map<string, number>(),
    /** What shops have paid back, newest first. */
    refunds: [] as RefundRow[],
    /** Payments that their shops have looked at. */
    seenOrders: new Set<string>(),
    printers: samplePrinters(),
    /** Tickets, newest first. */
    printed: [] as { payNo: string; printer: string; time: string }[],
    members: sampleMembers(now),
    /** Money that came into a user's purse or left it, newest first. The same in shopping coins, and in what members have stored at a shop. */
    purse: [] as LedgerEntry[],
    coins: [] as LedgerEntry[],
    stored: [] as LedgerEntry[],
    outside: [] as LedgerEntry[],
    /** The first day whose purchases can still be exchanged for coins. */
    exchangedUntil: '',
    /** Money that came into the accounts of the shops or left them, the last booked first. */
    shopLedger: [] as ShopEntry[],
    /** Withdrawals that were asked for, by their number. */
    withdrawals: new Map<string, WithdrawalOrder>(),
    /** What shops have taken out, newest first. */
    shopWithdrawals: [] as ShopWithdrawal[],
    shopRecharges: [] as ShopRecharge[],
    /** For shops, and for their accounts at WeChat Pay and Yinsheng. */
    entries: sampleEntries(trade.shops),
    wxApplications: [] as WxApplication[],
    ysApplications: sampleYsApplications(trade.shops, papers),
    /** Users who promote shops, whom they have brought there, and what they have earned by it. */
    promoters: samplePromoters(),
    promoted: samplePromoted(),
    rewards: sampleRewards(now),
    /** What members have swapped their points for, newest first. */
    pointOrders: samplePointOrders(now),
    /** Who wants to work with the platform. */
    cooperations: [] as Record<string, unknown>[],
    applications: [] as WcpCompanyContent[],
    articles: sampleArticles(now),
    /** What shops have published. */
    channels: sampleChannels(now),
    help: sampleHelp(),
    complaints: [] as { userId: number; title: string; description: string }[],
    /** Payments that a provider is to take, by the number that it has got for them. */
    prepared: new Map<string, PreparedPayment>(),
    /** The word that goes into the check numbers of amounts, from the settings. */
    amountKey: '',
    /** The key-value cache of the clients. */
    cache: new Map<string, { value: string; until: number }>(),
    uploads: new Map<string, File>(),
    /** Shares to Douyin that purchases had asked for, by their user and time. */
    shares: new Set<string>(),
    /** Shops that a user follows, as "user-shop". */
    follows: new Set(['1028846-103', '1028846-109']),
    /** Product types whose code a user has scanned, as "user-type". */
    scannedTypes: new Set<string>(),
    /** The city that a user chose last. */
    cities: new Map<number, string>(),
  }
}
