/** How the server is asked for a shop and its menu. */

export const shopWanted = (Id: number, userId: number) => ({
  business: '0,1,2,3',
  Id,
  ...(userId > 0 && { attentionUserId: userId }),
})

/** `scpid` is the category that the guest has scanned. */
export const typesWanted = (companyId: number, takeOut: number, userId: number, scpid = 0) => ({
  pIndex: 1,
  pSize: 9999999,
  type: 1,
  sField: 'sort',
  sOrder: 'asc',
  show: '0,2',
  companyId,
  ...(userId > 0 && { userId }),
  ...(scpid > 0 && { scpid }),
  takeOut,
})

/** The goods of these categories. A shop without categories is asked for all its goods. */
export const goodsWanted = (companyId: number, takeOut: number, types: readonly { id: unknown }[]) => ({
  business: '0,1',
  pstatus: 0,
  display_switch: 0,
  companyId,
  takeOut,
  ...(types.length && { typeId: types.map(({ id }) => id).join() }),
})
/** All in one answer. */
export const allGoods = { size: 100_000, index: 1 }
