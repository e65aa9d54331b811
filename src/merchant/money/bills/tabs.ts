export const billTabs = [
  { value: 0, text: '日账单' },
  { value: 1, text: '月账单' },
]
