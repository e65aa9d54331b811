export interface HttpRequest {
  /** Whole, or relative to the page. */
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  headers?: Record<string, string>
  data?: unknown
  responseType?: 'json' | 'blob'
  signal?: AbortSignal
  /** Between 0 and 1. */
  onUploadProgress?: (share: number) => void
  /** Goes on when the page is closed. What exceeds the browser's limit goes out all the same, and is lost if the page is gone first. */
  keepalive?: boolean
}

/** Whatever the server answered, agreed or not. */
export interface HttpAnswer<Body = unknown> {
  status: number
  data: Body
}

/** No answer came. */
export class HttpFailure extends Error {
  constructor(readonly reason: 'timeout' | 'aborted' | 'network') {
    super({ timeout: 'timeout exceeded', aborted: 'canceled', network: 'Network Error' }[reason])
  }
}

const patience = 30000
const isRecord = (data: unknown) =>
  typeof data === 'object' && data !== null && [Object.prototype, Array.prototype].includes(Object.getPrototypeOf(data))

/** An answer that is no JSON stays the text that it is. */
function read(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function sendByXHR({ url, method = 'GET', headers, data, responseType, signal, onUploadProgress }: HttpRequest): Promise<HttpAnswer> {
  return new Promise((done, failed) => {
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.timeout = patience
    if (responseType === 'blob') request.responseType = 'blob'
    Object.entries(headers ?? {}).forEach(([name, value]) => request.setRequestHeader(name, value))
    request.onload = () => done({ status: request.status, data: responseType === 'blob' ? request.response : read(request.responseText) })
    request.ontimeout = () => failed(new HttpFailure('timeout'))
    request.onerror = () => failed(new HttpFailure('network'))
    request.onabort = () => failed(new HttpFailure('aborted'))
    if (data instanceof FormData || onUploadProgress) {
      const begin = performance.now()
      request.upload.onprogress = ({ loaded, total }) => {
        // A picture may take its time on a slow line, as long as it moves.
        request.timeout = performance.now() - begin + patience
        onUploadProgress?.(total ? loaded / total : 0)
      }
    }
    signal?.addEventListener('abort', () => request.abort(), { once: true })
    request.send(data as XMLHttpRequestBodyInit)
  })
}

/** Browsers take so many bytes of requests that outlive their page, all of them together, and refuse the rest too late to send it otherwise. */
let roomBeyondPage = 65_536

async function sendBeyondPage(request: HttpRequest): Promise<HttpAnswer> {
  const { url, method, headers } = request
  const body = request.data as string
  const { size } = new Blob([body])
  if (size > roomBeyondPage) return sendByXHR(request)
  roomBeyondPage -= size
  try {
    const answer = await fetch(url, { method, headers, body, keepalive: true })
    return { status: answer.status, data: read(await answer.text()) }
  } catch {
    throw new HttpFailure('network')
  } finally {
    roomBeyondPage += size
  }
}

export const http = {
  send: (request: HttpRequest) => (request.keepalive ? sendBeyondPage(request) : sendByXHR(request)),
}

/** Puts a record into words. */
export const withBody = (request: HttpRequest): HttpRequest =>
  isRecord(request.data)
    ? { ...request, data: JSON.stringify(request.data), headers: { 'Content-Type': 'application/json', ...request.headers } }
    : request
