import { getDateTimeStr } from '@/core/dates'
import { getSysRelativeImgUrl } from '@/core/pictures'
import { getStrlengthB } from '@/core/text'
import { getDBColInt, getDBColStr, isNull } from '@/core/values'
import { dateOrNull, fields, type RawRow } from '@/services/rows'

// What a shop's record holds is read and written here, for applicants and merchants alike.

export const shopPhotos = ['shop_sign_url', 'business_place_url', 'cashier_desktop_url'] as const
const pictures = [...shopPhotos, 'license', 'hygienic_license', 'cardPositive', 'cardBack'] as const

const texts = [
  'companyLogo',
  'companyName',
  'province',
  'city',
  'area',
  'companySite',
  'leading',
  'companyPhone',
  'leadingTel', // Codes for what is delicate go there.
  'lable1',
  'lable2',
  'companyProfile',
] as const

/** What it says of itself. Its hours and labels are asked one by one, and kept as one text each. */
export function profileOf(row: RawRow) {
  const hours = getDBColStr(row.businessTime).split('-')
  const [label = '', secondLabel = '', thirdLabel = '', ...others] = getDBColStr(row.lable).split(',')
  return {
    id: getDBColInt(row.id),
    ...fields(row, texts, getDBColStr),
    hours: hours.length > 1 ? hours.slice(0, 2).map(time => time.trim()) : ['', ''],
    labels: [label, secondLabel, thirdLabel],
    otherLabels: others,
    setupTime: getDateTimeStr(dateOrNull(row.setupTime), '-'),
  }
}
export const profileRowOf = <Profile extends ReturnType<typeof profileOf>>({ hours, labels, otherLabels, ...profile }: Profile) => ({
  ...profile,
  companyLogo: getSysRelativeImgUrl(profile.companyLogo),
  businessTime: hours.join(' - '),
  lable: [...labels, ...otherLabels].filter(label => label.trim()).join(),
})

/** Its papers and photos. */
export const detailsOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  ...fields(row, ['code', ...pictures], getDBColStr),
  subjectType: isNull(row.subjectType) ? 1 : getDBColInt(row.subjectType),
})
export const detailsRowOf = <Details extends ReturnType<typeof detailsOf>>(details: Details) => ({
  ...details,
  ...fields(details, pictures, picture => getSysRelativeImgUrl(String(picture))),
})
export const subjectTypes = [
  { value: 0, text: '企业' },
  { value: 1, text: '个体工商户' },
]

/** The room that there is for an answer, in half-width units: a Chinese character takes two. */
const questions = {
  companyName: ['商家名称', 64],
  companySite: ['详细地址', 250],
  leading: ['经营者', 200],
  labels: ['商家标签', 250],
  companyProfile: ['商家介绍', 600],
  code: ['统一社会信用代码', 50],
  username: ['商家后台登录名', 64],
} as const
type Question = keyof typeof questions
export const longestProfile = questions.companyProfile[1]

export const missing = (name: string, answer: string) => (answer.trim() ? undefined : `${name}不能为空！`)
export function tooLong(question: Question, answer: string) {
  const [name, longest] = questions[question]
  return getStrlengthB(answer) > longest ? `${name}不能超过${longest}个字符长度！` : undefined
}
/** What is wrong with an answer that has to be given. */
export const textFault = (question: Question, answer: string) => missing(questions[question][0], answer) ?? tooLong(question, answer)
export const labelsFault = (labels: readonly string[]) =>
  missing(questions.labels[0], labels.join('')) ?? labels.map(label => tooLong('labels', label)).find(Boolean)
export function phoneFault(name: string, number: string, longest: number, isRight: (number: string) => boolean, form = '') {
  if (!number.trim()) return missing(name, number)
  if (number.length > longest) return `${name}不能超过${longest}位！`
  return isRight(number) ? undefined : `${name}不正确！${form}`
}

/** Of several faults the user hears the first. */
export function firstFault<Field extends string>(faults: Record<Field, string | undefined>) {
  const first = Object.entries(faults).find(([, fault]) => fault)
  return first && ({ [first[0]]: first[1] } as { [Name in Field]?: string })
}
