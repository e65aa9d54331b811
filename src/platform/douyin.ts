/** Douyin's open platform. Each call needs the access token that the application server has got for its secret. */

const site = 'https://open.douyin.com/'

async function ask(path: string, accessToken: string, field: 'ticket' | 'share_id', headers: Record<string, string> = {}): Promise<string> {
  const answer = await fetch(site + path, {
    credentials: 'omit',
    headers: { 'Content-Type': 'application/json', 'access-token': accessToken, ...headers },
  })
  const { data } = await answer.json()
  if (!data?.[field]) throw new Error(`抖音 ${path.split('?')[0]} ${data?.error_code ?? answer.status}`)
  return data[field]
}

/** The ticket by which a share is signed. */
export const getDouyinTicket = (accessToken: string) => ask('open/getticket/', accessToken, 'ticket')
/** The id by which the platform reports the share later. */
export const getDouyinShareId = (accessToken: string) =>
  ask('share-id/?need_callback=true', accessToken, 'share_id', { scope: 'aweme.share' })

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
