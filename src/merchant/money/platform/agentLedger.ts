/** What the page of the agents shows. */
interface AgentLedger {
  /** Agents of a role, each with his area, and the shops below them. */
  agents: { id: number; name: string }[]
  shops: { id: number; name: string }[]
  /** Yuan: what he can take out, and all that he has ever got. */
  available: number
  total: number
  /** Of the chosen days. */
  ofPeriod: number
  orders: number
  records: { id: number; title: string; date: string; amount: number; balance: number }[]
}
interface AgentChoice {
  role: number
  agentId: number
  shopId: number
  period: number
  kind: number
  number: string
}

/** No operation of the server tells of agents yet. Once one does it is asked here, and the page shows what it answers. */
export const agentLedgerOf = (_choice: AgentChoice): AgentLedger => ({
  agents: [],
  shops: [],
  records: [],
  available: 0,
  total: 0,
  ofPeriod: 0,
  orders: 0,
})
