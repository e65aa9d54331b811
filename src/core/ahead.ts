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
  // Whoever asks later wants to know how it stands then.
  setTimeout(forget, 15_000)
  return answer
}

/** It serves once. */
export function answeredAhead(request: HttpRequest): Promise<HttpAnswer> | undefined {
  const question = questionOf(request)
  const answer = asked.get(question)
  asked.delete(question)
  return answer
}
