interface ApplicationState {
  /** Without one, somebody is still looking at it, or it waits for a signature. */
  end?: 'passed' | 'refused'
  title: string
  text?: string
  isSigning?: boolean
  mayChange?: boolean
  /** Nothing to do but to go home. */
  isSeen?: boolean
}

const inReview = (text?: string): ApplicationState => ({ title: '审核中', text, isSeen: Boolean(text) })
const firstLook = inReview('签约资料已提交成功，禾木集正在进行初审，请耐心等待......')
const checked = inReview('签约申请已提交成功，正在核验签约资料，预计需1-2个工作日内审核完成')
const entered = inReview('签约已成功，正在进行报备，请耐心等待......')
const signing: ApplicationState = { title: '已审核', text: '等待签约中......' }

/** Whether it waits for its merchant's signature. The link can still be missing here: Yinsheng also sends it to his phone. */
export const isUnsigned = (status: number) => [6, 20, 43].includes(status)

/** How far an application is, by the number that Yinsheng has for it. `link` is where the contract is signed. */
export function stateOf(status: number, link: string, reason: string): ApplicationState {
  const refused = (what: string, mayChange = true): ApplicationState => ({
    end: 'refused',
    title: '未通过',
    text: reason ? `${what}原因：${reason}` : what,
    mayChange,
  })
  const states: Record<number, ApplicationState | undefined> = {
    0: firstLook,
    1: firstLook,
    2: checked,
    4: checked,
    5: checked,
    31: entered,
    32: entered,
    40: entered,
    21: inReview(),
    3: refused('审核未通过'),
    7: refused('审核未通过'),
    42: refused('审核未通过', false),
    22: refused('签约失败'),
    23: refused('签约未通过'),
    33: refused('报备未通过'),
    34: refused('报备未通过'),
    35: refused('报备未通过'),
    6: { ...signing, isSeen: true },
    43: { ...signing, isSigning: Boolean(link), isSeen: !link },
    20: {
      title: '资料提交成功，还差最后一步',
      text: link ? '请点击以下链接签约电子合同：' : signing.text,
      isSigning: Boolean(link),
      isSeen: !link,
    },
    30: { end: 'passed', title: '商户进件已成功' },
    41: { end: 'passed', title: '进件/分账已完成' },
  }
  return states[status] ?? inReview()
}
