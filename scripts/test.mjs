import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join, relative, resolve } from 'node:path'
import { makeReady } from './ready.mjs'

makeReady()

const counts = mkdtempSync(join(tmpdir(), 'counts-'))
const vitest = (name, options = '') => `vitest run ${options} --reporter=default --reporter=json --outputFile.json=${join(counts, name)}`

const steps = {
  types: 'vue-tsc --noEmit',
  // The client alone, against what the oldest browsers know.
  browsers: 'vue-tsc --noEmit -p src',
  lint: 'eslint --max-warnings 0 src server scripts tests',
  format: 'prettier --check src server scripts tests',
  unit: vitest('unit'),
  journeys: vitest('journeys', '--config tests/vitest.config.ts'),
}

const env = { ...process.env, PATH: [resolve('node_modules/.bin'), process.env.PATH].join(delimiter) }
if (process.stdout.isTTY) env.FORCE_COLOR = '1'

/** Runs a step. Its output is shown only when it fails, and then in one piece. */
function run(command) {
  return new Promise(done => {
    const output = []
    const child = spawn(command, { shell: true, env, stdio: ['ignore', 'pipe', 'pipe'] })
    child.stdout.on('data', part => output.push(part))
    child.stderr.on('data', part => output.push(part))
    child.on('close', code => done({ isFine: code === 0, output: Buffer.concat(output) }))
  })
}

function countsOf(name) {
  try {
    const { numPassedTests, numFailedTests, testResults } = JSON.parse(readFileSync(join(counts, name), 'utf8'))
    // A test that has passed and knows of failures has had them at its first try.
    const secondTries = testResults.flatMap(({ name, assertionResults }) =>
      assertionResults
        .filter(({ status, failureMessages }) => status === 'passed' && failureMessages.length)
        .map(({ fullName }) => `${relative('.', name)}: ${fullName}`),
    )
    return { passed: numPassedTests, failed: numFailedTests, secondTries }
  } catch {
    return { passed: 0, failed: 0, secondTries: [] }
  }
}

async function check([name, command]) {
  const begin = Date.now()
  const { isFine, output } = await run(command)
  const { passed, failed, secondTries } = countsOf(name)
  const seconds = Math.round((Date.now() - begin) / 1000)
  if (!isFine) process.stdout.write(output)
  console.log(`${isFine ? '✓' : '✗'} ${name}${passed ? `, ${passed} passed` : ''} (${seconds} s)`)
  for (const test of secondTries) console.log(`  passed at its second try: ${test}`)
  // A step that fails without a failed test (a type fault, a file that doesn't load) counts as one.
  return { passed, failed: isFine ? 0 : Math.max(failed, 1) }
}

// The journeys run last, by themselves: on a busy machine browsers are slower than a real phone.
const { journeys, ...others } = steps
const results = await Promise.all(Object.entries(others).map(check))
results.push(await check(['journeys', journeys]))
rmSync(counts, { recursive: true })

const sum = key => results.reduce((total, result) => total + result[key], 0)
console.log(`${sum('passed')} passed, ${sum('failed')} failed`)
process.exitCode = sum('failed') ? 1 : 0
