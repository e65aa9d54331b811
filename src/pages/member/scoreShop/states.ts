/** An order of the points mall, by its `status`. */
export const pointOrderStates: Record<number, string | undefined> = { 0: '待支付', 1: '待发货', 6: '待收货', 2: '已完成' }
export const received = 2
export const isSentOff = (status: number) => status !== 0 && status !== 1
