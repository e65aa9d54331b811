import type { IncomingMessage, ServerResponse } from 'node:http'
import { gzipSync } from 'node:zlib'

/** Sends a text, compressed as a real server would: on a slow line the size decides when a screen is there. */
export function send(req: IncomingMessage, res: ServerResponse, status: number, headers: Record<string, string>, text: string) {
  const small = /\bgzip\b/.test(String(req.headers['accept-encoding']))
  res.writeHead(status, small ? { ...headers, 'content-encoding': 'gzip' } : headers)
  res.end(small ? gzipSync(text) : text)
}

/** A text as it can stand in a page or a drawing. */
export const escaped = (text = '') => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

/** A small page in the place of one that somebody else has in a deployment. */
export const standInPage = (title: string, content: string) => `<!doctype html><html lang="zh"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>${title}</title>
<body style="margin:32px 24px;font:15px/1.6 system-ui;color:#1c1914;background:#f7f5f0;overflow-wrap:anywhere">
<h1 style="font-size:19px">${title}</h1>${content}<p>本地运行时由这一页代替。</p>`
