import type { IncomingMessage } from 'node:http'
import { buffer } from 'node:stream/consumers'
import type { Asked } from './operation'

/** A form carries a record as JSON text in one field. */
export async function bodyOf(req: IncomingMessage): Promise<unknown> {
  const bytes = await buffer(req)
  if (!bytes.length) return {}
  const type = req.headers['content-type'] ?? ''
  const body = new Response(bytes, { headers: { 'content-type': type } })
  if (!type.includes('form')) return body.json()
  const fields = Object.fromEntries(await body.formData())
  const record = fields.data ?? fields.datajson
  return typeof record === 'string' ? JSON.parse(record) : fields
}

/** Older operations have their filters there, as `{ params: { … } }`. */
export function filtersIn(body: unknown): Asked['params'] {
  const { params } = (body ?? {}) as { params?: object }
  return Object.fromEntries(Object.entries(params ?? {}).map(([name, value]) => [name, String(value ?? '')]))
}

/** What the header x-local wishes for an operation, as in "slow=2000; drop=SaveOrders". A wish for one leaves the others alone. */
export function wishesOf({ headers }: IncomingMessage, operation: string): Partial<Record<string, number>> {
  const wishes = String(headers['x-local'] ?? '').split(';')
  return Object.fromEntries(
    wishes.flatMap(wish => {
      const [name, ...details] = wish.trim().split(/[=,]/)
      const amount = details.find(detail => Number(detail) > 0)
      const operations = details.filter(detail => detail !== amount)
      return !operations.length || operations.includes(operation) ? [[name, Number(amount ?? 0)]] : []
    }),
  )
}
