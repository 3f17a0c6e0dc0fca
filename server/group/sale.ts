// All that groups ask of the shop.
export { closeShop } from '../commerce/closeShop'
export { setProducts } from '../commerce/products'
export { saleOf } from '../commerce/sale'
export { claimTicket } from '../commerce/tickets'
