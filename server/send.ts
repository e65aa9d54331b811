import type { IncomingMessage, ServerResponse } from 'node:http'
import { gzipSync } from 'node:zlib'

/** Sends a text, compressed as a real server would: on a slow line the size decides when a screen is there. */
export function send(req: IncomingMessage, res: ServerResponse, status: number, headers: Record<string, string>, text: string) {
  const small = /\bgzip\b/.test(String(req.headers['accept-encoding']))
  res.writeHead(status, small ? { ...headers, 'content-encoding': 'gzip' } : headers)
  res.end(small ? gzipSync(text) : text)
}
