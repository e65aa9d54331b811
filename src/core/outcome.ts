/** Why there is no data. */
export interface Failure {
  /** The server has answered no. Otherwise no answer came, or none that could be read: what was asked for may have been done. */
  refused: boolean
  /** What the server said to its refusal, in words for the user. Empty when it said nothing. */
  message: string
  /** The server's number for its refusal, or the HTTP status that came in place of an answer; 0 without either. */
  code: number
}

export const noNetwork = '网络请求失败，请检查您的网络'

/** What a question to the server has come to. */
export type Outcome<Data> = { data: Data; failure?: undefined } | { data?: undefined; failure: Failure }

/** One page of a list, counted from 1. */
export interface WantedPage {
  size: number
  index: number
}
