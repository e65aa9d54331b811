import { picked } from '../lists'

const ofOrders = [
  ...['orderId', 'payNo', 'linkNo', 'periodsid', 'synid', 'sourceId', 'mark', 'productAttribute'],
  ...['companyId', 'companyName', 'userId', 'contact', 'headerImg', 'receiveUser'],
  ...['odtype', 'spellType', 'wxtype', 'wxday', 'way', 'few', 'table_num', 'printed'],
  ...['status', 'pstatus', 'checked', 'isbc', 'isrd', 'isrdsm'],
  ...['deliveryflag', 'deliveryId', 'deliveryStatus', 'deliverytime'],
  ...['anum', 'hxcnt', 'owcnt', 'totalNum', 'zpall'],
  ...['amount', 'payamount', 'pay', 'coinsAmount', 'otamount', 'cmoney', 'redmoneysm', 'bgfee', 'exfee', 'fgfee'],
  ...['allamt', 'allanum', 'allpay', 'couponids', 'create_date', 'update_date', 'win_date'],
]

const ofGroupBuys = [
  ...ofOrders,
  ...['ostatus', 'hxstatus', 'write_off_type', 'write_off_day', 'hx_day', 'zpcnt', 'wrQRCodeTag', 'synimage', 'sellerRemarks'],
  ...['id', 'oid', 'sn', 'gid', 'type', 'periods', 'cnt', 'wincnt', 'endDate', 'mbfg', 'mbId', 'earnestMark', 'periods_switch', 'flag'],
  ...['product_id', 'productId', 'productName', 'photos', 'price', 'spellprice', 'spellGroupPrice', 'attributeOne', 'lblname', 'combo_num'],
  ...['successNum', 'lotteryNum', 'red_set', 'big_red_money', 'big_red_money_b', 'small_red_money', 'couponMoney', 'secend_couponMoney'],
  ...['win', 'issp', 'prizeType', 'winMark', 'gradeValue', 'spellGrade', 'prizeRecordList', 'periodsSwitch'],
  ...['redmoney', 'retmoney', 'cmoneysm', 'shoppingCoinMoney'],
  ...['paymodecode', 'couponAmount', 'memberDiscountAmount', 'memberDiscountRate', 'freeOrderAmount', 'freeOrderCnt', 'isflag'],
  ...['refundAmount', 'refundNum', 'linkman', 'tele', 'addr', 'mobile'],
]

/** What `QueryOrdersNew` tells of an order. It knows whether something is paid, and not how far it has come since then. */
export const toldOfOrder = <Row extends object>(row: Row) => picked(row, ofOrders)
/** The queries of group buys have its state (`ostatus`) besides, what was saved with it, where it goes, and what a draw has brought. */
export const toldOfGroupBuy = <Row extends object>(row: Row) => picked(row, ofGroupBuys)
