import { formatDateByStr } from '@/core/writtenDates'
import type { PhotoDocument, PhotoText } from '@/services/merchant/photoReading'
import type { WxSectionData } from '@/services/merchant/wxApplication'
import type { PhotoFields } from '../photoReading'

/** A photo that is kept under `picture`, its address under that name with "Src", and what it tells. */
export interface Paper<Data> {
  picture: keyof Data & string
  document: PhotoDocument
  tells: PhotoFields<Data>
  /** Which of it stays until the photo could be read, for it can be typed before there is any. */
  stays?: keyof Data
}
/** What belongs to an old photo alone. As long as it is missing, the photo has not been read. */
export const provenBy = ({ tells, stays }: { tells: object; stays?: PropertyKey }) => Object.keys(tells).filter(field => field !== stays)

/** One of the two days of a period like "2015.03.12-2035.03.12". */
const dayOf = (at: number) => (text: PhotoText) => formatDateByStr(text.validPeriod.split('-')[at], '-')

/** What the sections show of their papers. An identity card has two sides. */
export const papers: { [Name in keyof WxSectionData]?: readonly Paper<WxSectionData[Name]>[] } = {
  business_license_info: [
    {
      picture: 'business_license_copy',
      document: 'businessLicense',
      tells: {
        merchant_name: 'companyName',
        business_license_number: 'creditCode',
        legal_person: 'legalPerson',
        company_address: 'businessAddress',
        business_time_begin: ({ validFromDate }) => formatDateByStr(validFromDate, '-'),
        business_time_end: ({ validToDate }) => formatDateByStr(validToDate, '-'),
      },
    },
  ],
  id_card_info: [
    {
      picture: 'id_card_copy',
      document: 'idCard',
      tells: { id_card_name: 'name', id_card_number: 'idNumber', id_card_address: 'address' },
    },
    { picture: 'id_card_national', document: 'idCard', tells: { id_card_valid_time_begin: dayOf(0), id_card_valid_time: dayOf(1) } },
  ],
  contact_info: [
    {
      picture: 'contact_id_doc_copy',
      document: 'idCard',
      tells: { contact_name: 'name', contact_id_card_number: 'idNumber' },
      stays: 'contact_name',
    },
    {
      picture: 'contact_id_doc_copy_back',
      document: 'idCard',
      tells: { contact_id_doc_period_begin: dayOf(0), contact_id_doc_period_end: dayOf(1) },
    },
  ],
}
