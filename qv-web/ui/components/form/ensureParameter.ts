type Kind = 'string' | 'function' | 'object' | 'function or string'

const isOfKind = (value: unknown, kind: Kind) => value !== null && kind.split(' or ').includes(typeof value)

/** Checks a validator or error message when it is registered. Otherwise an invalid one would only fail when a form uses it. */
export function ensureParameter(value: unknown, position: 'First' | 'Second', method: string, kind: Kind) {
  if (!isOfKind(value, kind)) throw new Error(`Vornacle: ${position} parameter of ${method} must be of type ${kind}`)
}
