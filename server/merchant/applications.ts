import type { Application } from '../rows/applications'
import type { State } from '../state'
import { decideEntry } from './entries'
import { decideWx } from './wxApplications'
import { decideYs } from './ysApplications'

/** Whoever has applications on his desk is done with those that are due. */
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
