const levels = ['非常差', '差', '一般', '好', '非常好']
/** What a number of stars means. Empty before any were given. */
export const levelOf = (stars: number) => levels[stars - 1] ?? ''
