import { http, type HttpAnswer, type HttpRequest } from './http'

/** What was asked before any page could ask. */
const asked = new Map<string, Promise<HttpAnswer>>()

/** The same question is signed anew each time. */
const questionOf = ({ url, headers }: HttpRequest) => url.replace(/&(timestamp|sign)=\w+/g, '') + JSON.stringify(headers)

/** The answer is there when the first page asks the same. */
export function askAhead(request: HttpRequest): Promise<HttpAnswer> {
  const question = questionOf(request)
  const answer = http.send(request)
  asked.set(question, answer)
  const forget = () => asked.delete(question)
  answer.catch(forget)
  // A page that asks later needs a fresh answer.
  setTimeout(forget, 15_000)
  return answer
}

/** What was asked ahead, for the first that asks the same. It serves once. */
export function answeredAhead(request: HttpRequest): Promise<HttpAnswer> | undefined {
  const question = questionOf(request)
  const answer = asked.get(question)
  asked.delete(question)
  return answer
}
