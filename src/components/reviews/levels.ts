/** What a number of stars says of a product. */
const levels = ['差', '一般', '好', '非常好']
export const levelOf = (stars: number) => levels[stars - 2] ?? '非常差'
