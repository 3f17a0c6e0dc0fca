type Kind = 'string' | 'function' | 'object' | 'function or string'

const isOfKind = (value: unknown, kind: Kind) => value !== null && kind.split(' or ').includes(typeof value)

/** The engine's tables take entries from anywhere: a wrong one is refused where it is made, not when a form comes to it. */
export function ensureParameter(value: unknown, position: 'First' | 'Second', method: string, kind: Kind) {
  if (!isOfKind(value, kind)) throw new Error(`Vornacle: ${position} parameter of ${method} must be of type ${kind}`)
}
