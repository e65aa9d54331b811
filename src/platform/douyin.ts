/** Douyin's open platform. Each call needs the access token that the application server has got for its secret. */

const official = 'https://open.douyin.com/'

/** An empty `site` means the official one. */
async function ask(
  site: string,
  path: string,
  accessToken: string,
  field: 'ticket' | 'share_id',
  headers: Record<string, string> = {},
): Promise<string> {
  const answer = await fetch((site || official) + path, {
    credentials: 'omit',
    headers: { 'Content-Type': 'application/json', 'access-token': accessToken, ...headers },
  })
  const { data } = await answer.json()
  if (!data?.[field]) throw new Error(`抖音 ${path.split('?')[0]} ${data?.error_code ?? answer.status}`)
  return data[field]
}

/** The ticket by which a share is signed. */
export const getDouyinTicket = (site: string, accessToken: string) => ask(site, 'open/getticket/', accessToken, 'ticket')
/** The id by which the platform reports the share later. */
export const getDouyinShareId = (site: string, accessToken: string) =>
  ask(site, 'share-id/?need_callback=true', accessToken, 'share_id', { scope: 'aweme.share' })

interface DouyinShare {
  client_key: string
  nonce_str: string
  /** In seconds. */
  timestamp: string
  signature: string
  state: string
  video_path: string
}

/** Opens Douyin with a video that is ready to be published. */
export function openDouyinShare(share: DouyinShare) {
  location.href = `snssdk1128://openplatform/share?${new URLSearchParams({ share_type: 'h5', ...share, share_to_type: '1' })}`
}
