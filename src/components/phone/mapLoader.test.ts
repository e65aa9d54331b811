import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mapState } from '@/core/store'

const loadAMap = vi.hoisted(() => vi.fn())
vi.mock('@/platform/amap', () => ({ loadAMap }))

const reasonOf = (asked: Promise<unknown>) => asked.then(() => 'loaded', String)

let getAMap: () => Promise<unknown>
beforeEach(async () => {
  vi.useFakeTimers()
  vi.resetModules()
  vi.doMock('@/core/store', () => ({ mapState, store: { sidebar: { AMapKey: 'key' } } }))
  loadAMap.mockReset().mockResolvedValue({})
  mapState.SetisSecurityReady(false)
  getAMap = (await import('./mapLoader')).getAMap
})
afterEach(() => void vi.useRealTimers())

test('all wait for the security code and share one load', async () => {
  const asked = Promise.all([getAMap(), getAMap()].map(reasonOf))
  await vi.advanceTimersByTimeAsync(3000)
  expect(loadAMap).not.toHaveBeenCalled()
  mapState.SetisSecurityReady(true)
  expect(await asked).toEqual(['loaded', 'loaded'])
  expect(loadAMap).toHaveBeenCalledOnce()
})

test('without a code nobody waits any more after three attempts, and a late one still helps', async () => {
  const first = reasonOf(getAMap())
  await vi.advanceTimersByTimeAsync(34_000)
  expect(await first).toContain('AMap安全配置超时')
  expect(await reasonOf(getAMap())).toContain('已达到最大重试次数(3)')
  mapState.SetisSecurityReady(true)
  expect(await reasonOf(getAMap())).toBe('loaded')
})

test('a load that fails is tried again, but not for ever', async () => {
  mapState.SetisSecurityReady(true)
  loadAMap.mockRejectedValue(new Error('offline'))
  await reasonOf(getAMap())
  await vi.advanceTimersByTimeAsync(60_000)
  expect(loadAMap).toHaveBeenCalledTimes(3)
  loadAMap.mockResolvedValue({})
  expect(await reasonOf(getAMap())).toBe('loaded')
})
