import type { SortOption } from '@/components/lists/sortAndSearch'

export const byDefault: SortOption = { text: '综合排序', value: 'a' }
export const byDraws: SortOption = { text: '开奖数量', value: 'd' }
export const mostSoldFirst = { sField: 'snum', sOrder: 'desc' }
export const bySales: SortOption = { text: '销售数量', value: 'd', ...mostSoldFirst }
