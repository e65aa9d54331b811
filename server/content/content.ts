/*
 * Serves texts and articles from the state and takes in applications and complaints. Reading goes
 * through matching, which gets a table from question fields to row fields, and mostly through
 * paged. Writing appends to a list in the state once the required texts have proved not to be
 * blank.
 */
import type { WcpCompanyContent } from '@/services/content/contentPages'
import { matching, paged } from '../lists'
import { type Operations, refuse } from '../operation'

const withoutBlanks = (text?: string) => text?.trim() ?? ''

export const contentOperations: Operations = {
  'product_custservice/QuerySpellRegulation': {
    answer: (asked, state) => paged(matching(state.ruleTexts, asked, { type: 'type', companyId: 'companyId' }), asked),
  },
  'GET hemuji-jiekou/exhibitionInfo/list': {
    answer(asked, { articles }) {
      // Only activities are online or in the neighbourhood.
      const isOfActivities = asked.params.type === '1'
      // Sample articles of the other types carry online 0 as well, so filtering them by it could
      // hide them all.
      return paged(matching(articles, asked, { id: 'id', type: 'type', ...(isOfActivities && { online: 'online' }) }), asked)
    },
  },
  'POST hemuji-jiekou/exhibitionEnter': {
    answer({ body }, { applications }) {
      const application = body as WcpCompanyContent
      if (!withoutBlanks(application.companyname)) refuse('请填写名称')
      applications.push(application)
    },
  },
  'product_business/QueryEmsCnpl': {
    answer: (asked, { channels }) => paged(matching(channels, asked, { id: 'id', type: 'type', companyId: 'companyId' }), asked),
  },
  'main_mallCustService/getCommonProblemList': {
    signed: ['companyId', 'appId', 'timestamp'],
    // The kind only serves the filter and is left out of the rows.
    answer: (asked, { help }) => ({ dataList: matching(help, asked, { type: 'type' }).map(({ type: _type, ...row }) => row) }),
  },
  'main_mallCustService/saveMallCustService': {
    signed: ['userId', 'appId', 'timestamp'],
    owner: 'userId',
    answer({ params: { title = '', description = '' }, userId }, { complaints }) {
      if (!withoutBlanks(title) || !withoutBlanks(description)) refuse('请填写类型和问题描述')
      // Trimming is for the check alone; the texts are stored as typed.
      complaints.push({ userId, title, description })
    },
  },
}
