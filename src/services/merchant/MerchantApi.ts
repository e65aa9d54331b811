/**
 * Everything that the merchant's back office asks of the server: `import * as MerchantApi from '@/services/merchant/MerchantApi'`.
 * All of it goes out in the consumer's session, also on merchant pages.
 */
export * from './fundBills'
export * from './fundCentre'
export * from './memberProgramme'
export * from './merchantProducts'
export * from './photoReading'
export * from './productClasses'
export * from './productSetups'
export * from './productSpecs'
export * from './SellerOrderNoticeApi'
export * from './sellerOrders'
export * from './shopPayouts'
export * from './shopRecords'
export * from './shopStaff'
export * from './specTemplates'
export * from './storeAdmin'
export * from './subAccounts'
export * from './writeOff'
export * from './wxApplication'
export * from './wxBanks'
export * from './ysApplication'
