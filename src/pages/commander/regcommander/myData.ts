/*
 * Ties a number to a figure's name, its labels and the function that reads it, so a page needs
 * only the number.
 */
import type { GWCommanderInfo } from '../growth'

/**
 * With gwGroupCnt 4, cell 10 has the text 已开奖(个) and the title 已开奖（4个）.
 */
const figure = (name: string, unit: '个' | '元', of: (figures: GWCommanderInfo) => number) => ({
  name,
  text: `${name}(${unit})`,
  titleOf: (figures: GWCommanderInfo) => `${name}（${of(figures)}${unit}）`,
  of,
})
/** What a commander can look into. */
export const dataCells = {
  10: figure('已开奖', '个', ({ gwGroupCnt }) => gwGroupCnt),
  11: figure('开奖中', '个', ({ gwNGroupCnt }) => gwNGroupCnt),
  20: figure('已返佣', '元', ({ gwGetRBAmount }) => gwGetRBAmount),
  21: figure('待返佣', '元', ({ gwUnGetRBAmount }) => gwUnGetRBAmount),
  30: {
    name: '拉新用户',
    text: '拉新数(个)',
    titleOf: ({ gwPullNewCnt }: GWCommanderInfo) => `拉新数（${gwPullNewCnt}人）`,
    of: ({ gwPullNewCnt }: GWCommanderInfo) => gwPullNewCnt,
  },
}
export type DataType = keyof typeof dataCells
/**
 * Written out because Object.keys would give strings.
 */
export const dataTypes: readonly DataType[] = [10, 11, 20, 21, 30]
