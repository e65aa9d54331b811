const levels = ['非常差', '差', '一般', '好', '非常好']
/** What a number of stars says of a product. Before there is one, nothing. */
export const levelOf = (stars: number) => levels[stars - 1] ?? ''
