import { ref } from 'vue'
import type { Outcome } from '@/core/outcome'
import { parsed } from '@/core/storage'
import { settings } from '@/settings'

/** What is tried out, by the words on its button. */
export type Experiment = readonly [label: string, run: () => unknown]

/** Ids and addresses to try things out with. Those that a deployment has not set are nobody's. */
export const samples = {
  shop: 0,
  member: 0,
  user: 0,
  payNo: '',
  page: 'https://example.com/',
  payCode: '',
  picture: '',
  miniProgram: '',
  ...parsed<object>(settings.bench),
}

/** What has come of the experiments, the last one first. */
export const logContent = ref('')
export function log(...words: unknown[]) {
  const line = words.join(' ')
  console.info('[bench]', line)
  logContent.value = `${line};\n${logContent.value}`
}

/** Logs only whether an answer was a good one, and why not: its data can be somebody's secret. */
export async function logOutcome(label: string, asked: Promise<Outcome<unknown>>) {
  const { failure } = await asked
  log(label, failure?.refused === false ? '没有答复' : (failure?.code ?? 0), failure?.message ?? '')
}
