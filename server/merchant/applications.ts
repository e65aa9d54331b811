import type { Application } from '../rows/applications'
import type { State } from '../state'
import { decideEntry } from './entries'
import { decideWx } from './wxApplications'
import { decideYs } from './ysApplications'

/** Decides on all applications whose time has come, as the platform, WeChat and Yinsheng would. */
export function lookThrough(state: State, now = Date.now()) {
  const all = <Row extends Application>(rows: Row[], decide: (row: Row, state: State) => void) => {
    for (const row of rows) {
      if (!row.dueAt || row.dueAt > now) continue
      row.dueAt = 0
      decide(row, state)
    }
  }
  all(state.entries, decideEntry)
  all(state.wxApplications, decideWx)
  all(state.ysApplications, decideYs)
}
