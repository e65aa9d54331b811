import { createApp } from 'vue'

/** Runs a composable inside a component, which lives until the test ends. */
export function inSetup<Result>(work: () => Result): Result {
  let result!: Result
  const setup = () => {
    result = work()
    return () => null
  }
  createApp({ setup }).mount(document.createElement('div'))
  return result
}
