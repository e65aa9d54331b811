import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, listOf, pathsOf, type RawRow } from '../rows'

/** A question with its answer as markup, a kind of complaint, or a guide with its small and its big picture. */
export type CommonProblemRow = ReturnType<typeof problemOf>
const problemOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  ...fields(row, ['title', 'content'], getDBColStr),
  photos: pathsOf(row.photos),
})
const queryProblems = clsCall('getCommonProblemList', {
  cls: 'main_mallCustService',
  action: 'getCommonProblemList',
  label: '获取常见问题',
  before: ['companyId'],
  answer: ({ data }: { data?: { dataList?: unknown } | null }) => listOf(data?.dataList).map(problemOf),
})

const platform = -7
/** What the platform has to say: 0 answers questions, 1 are the kinds of complaints, 2 the guides. */
export const getCommonProblemList = ownCall('getCommonProblemList', (type: 0 | 1 | 2) => ask(queryProblems, { companyId: platform, type }))

const saveComplaint = clsCall('saveMallCustService', {
  cls: 'main_mallCustService',
  action: 'saveMallCustService',
  label: '保存投诉和建议',
  before: ['userId'],
  answer: wholeBody<object>(),
})
export const saveMallCustService = ownCall('saveMallCustService', (complaint: { userId: number; title: string; description: string }) =>
  ask(saveComplaint, { companyId: platform, ...complaint, photos: '' }),
)
