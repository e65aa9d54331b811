import { sampleDocuments } from '../data/papers'
import { type Operations, refuse } from '../operation'
import type { State } from '../state'

/** How a document calls what its reader is told. */
const words: Record<string, Record<string, string>> = {
  businessLicense: {
    creditCode: '统一社会信用代码',
    companyName: '名称',
    legalPerson: '法定代表人',
    businessAddress: '住所',
    period: '营业期限',
  },
  idCard: { name: '姓名', idNumber: '公民身份号码', address: '住址', validPeriod: '有效期限' },
  bankAccount: { cardNumber: '卡号' },
  bankAccountLicense: { bankAccount: '账号', customerName: '存款人名称' },
}

const pathIn = (address = '') => decodeURIComponent(address.replace(/^(.*\/preview)?\//, ''))

/**
 * Nobody looks at the photo itself: the words of a sample picture stand in its address, and in the name of the file that it is saved as.
 * Any other photo is taken for the sample document, unless it is called blurred.
 */
function wordsOf(document: string, address: string | undefined, { uploads }: State): string {
  const path = pathIn(address)
  const upload = uploads.get(path)
  if (!upload) return path
  if (/blur|模糊/.test(upload.name)) return ''
  return upload.name.includes('：') ? upload.name : sampleDocuments[document]
}

export const photoReadingOperations: Operations = {
  'POST ocr/:document': {
    role: 'personal',
    answer({ params: { document = '', imgUrl } }, state) {
      const lines = wordsOf(document, imgUrl, state).replaceAll('.png', '').split('~')
      // What can't be read on it is told as well, as nothing.
      const told = Object.entries(words[document] ?? {}).map(([name, word]) => {
        const line = lines.find(line => line.startsWith(`${word}：`))
        return [name, line?.slice(word.length + 1) ?? null] as const
      })
      if (told.every(([, text]) => text === null)) refuse('图片识别失败')
      const { period, ...text } = Object.fromEntries(told)
      if (document !== 'businessLicense') return text
      const [validFromDate = null, validToDate = null] = period?.split('至') ?? []
      return { ...text, validFromDate, validToDate }
    },
  },
  // WeChat gets a picture that the server has already.
  'POST wechat/tool/media/uploadUrl': {
    role: 'personal',
    answer({ params: { fileUrl } }, { uploads }) {
      const mediaId = pathIn(fileUrl)
      if (!uploads.has(mediaId) && !mediaId.startsWith('lmv_upload/sample/')) refuse('图片不存在')
      return { mediaId }
    },
  },
}
