export const rejected = 2
/** The states of an application in which its shop can't be promoted. */
export const reviewWords: Record<number, { text: string; tone: 'warn' | 'bad' } | undefined> = {
  0: { text: '审核中', tone: 'warn' },
  [rejected]: { text: '未审核通过', tone: 'bad' },
}
