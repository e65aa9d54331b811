/** The client's public address as an outside service sees it, which answers {ip}. Empty without such a service. */
export async function getClientExtIP(service: string): Promise<string> {
  if (!service) return ''
  const patience = new AbortController()
  const end = setTimeout(() => patience.abort(), 10_000)
  const request = { credentials: 'omit', referrerPolicy: 'no-referrer', signal: patience.signal } as const
  try {
    const { ip } = await (await fetch(service, request)).json()
    return typeof ip === 'string' ? ip : ''
  } catch {
    return ''
  } finally {
    clearTimeout(end)
  }
}
