import { createApp } from 'vue'

/** Runs a composable as a component would, which lives on until the test ends. */
export function inSetup<Result>(work: () => Result): Result {
  let result!: Result
  const setup = () => {
    result = work()
    return () => null
  }
  createApp({ setup }).mount(document.createElement('div'))
  return result
}
