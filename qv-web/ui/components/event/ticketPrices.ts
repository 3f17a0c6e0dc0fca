export interface PricedProduct {
  price?: number | null
  currency?: string | null
}

/** A price without decimals. USD amounts are in cents, unless `displayRawPrices` is set for prices that are still being typed. */
export function formatProductPrice(amount: number, currency: string, locale?: string, displayRawPrices = false): string {
  const units = currency === 'USD' && !displayRawPrices ? amount / 100 : amount
  return new Intl.NumberFormat(locale, { style: 'currency', currency, minimumFractionDigits: 0, maximumFractionDigits: 0 }).format(units)
}

const priceOf = ({ price }: PricedProduct) => price ?? 0

function formatPriceOf({ currency, ...product }: PricedProduct, displayRawPrices?: boolean, locale?: string) {
  return formatProductPrice(priceOf(product), currency || 'USD', locale, displayRawPrices)
}

export const formatMinProductPrice = (products: readonly PricedProduct[], displayRawPrices?: boolean, locale?: string) =>
  formatPriceOf(
    products.reduce((best, each) => (priceOf(each) < priceOf(best) ? each : best)),
    displayRawPrices,
    locale,
  )

export const formatMaxProductPrice = (products: readonly PricedProduct[], displayRawPrices?: boolean, locale?: string) =>
  formatPriceOf(
    products.reduce((best, each) => (priceOf(each) > priceOf(best) ? each : best)),
    displayRawPrices,
    locale,
  )

/** "$15" or "$10 - $26"; empty if nothing is sold. */
export function getTicketPriceRange(products: readonly PricedProduct[] | null | undefined, displayRawPrices?: boolean, locale?: string) {
  if (!products?.length) return ''
  const ends = [formatMinProductPrice(products, displayRawPrices, locale), formatMaxProductPrice(products, displayRawPrices, locale)]
  return [...new Set(ends)].join(' - ')
}
