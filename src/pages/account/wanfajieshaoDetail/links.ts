/** Leads a friend to the zone for new users. A shared link (`suid`) also credits who has shared it. */
export const shareLink = (site: string, userId: number) => `${site}#/kuaipinqu?lp=1&suid=${userId}${userId ? `&userId=${userId}` : ''}`
export const copyLink = (site: string, userId: number) => `${site}#/kuaipinqu?lp=1&userId=${userId}`
