const readable = (value: string) => value.replace(/[&#%+?\s]/g, encodeURIComponent)

/** The address with further parameters; those without a value are left out. A path in them stays readable. */
export function withQuery(address: string, parameters: Record<string, string | null | undefined>) {
  const added = Object.entries(parameters).flatMap(([name, value]) => (value ? [`${name}=${readable(value)}`] : []))
  return added.length === 0 ? address : `${address}${address.includes('?') ? '&' : '?'}${added.join('&')}`
}
