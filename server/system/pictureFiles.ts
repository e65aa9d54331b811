/*
 * Serves a picture by its decoded path: an upload if there is one, else an SVG drawn from the
 * path. Drawings are kept in memory by path for as long as the process runs.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { draw } from './pictures'
import { send } from '../send'
import type { State } from '../state'
import { drawSystemPicture } from './systemPictures'

const drawn = new Map<string, string>()
function drawnPicture(path: string, site: string): string {
  const [, kind, parts] = /^lmv_upload\/sample\/(\w+)\/(.+)\.png$/.exec(path) ?? []
  // A link's drawing contains the site, which comes from the request's host, so it must not be
  // kept under its path alone.
  if (kind === 'link') return draw(kind, [parts], site)
  if (!drawn.has(path)) drawn.set(path, kind ? draw(kind, parts.split('~')) : drawSystemPicture(path))
  return drawn.get(path)!
}

/** Answers an address below `/preview/`: what a user has uploaded, or a drawing. */
export async function sendPicture(req: IncomingMessage, res: ServerResponse, address: string, { uploads }: State) {
  const headers = { 'cache-control': 'max-age=86400', 'x-content-type-options': 'nosniff' }
  try {
    // Decoding stands inside the try because a malformed escape throws; like an unknown kind of
    // picture, it ends as a 404.
    const path = decodeURIComponent(address)
    const upload = uploads.get(path)
    if (upload) res.writeHead(200, { ...headers, 'content-type': upload.type }).end(Buffer.from(await upload.arrayBuffer()))
    else send(req, res, 200, { ...headers, 'content-type': 'image/svg+xml' }, drawnPicture(path, `http://${req.headers.host}/`))
  } catch (failure) {
    console.error(failure)
    res.writeHead(404).end()
  }
}
