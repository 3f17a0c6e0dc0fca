const primes: number[] = []
for (let number = 2; primes.length < 64; number++) if (primes.every((prime) => number % prime)) primes.push(number)

const fraction = (value: number) => ((value - Math.floor(value)) * 2 ** 32) | 0
const ROUNDS = primes.map((prime) => fraction(Math.cbrt(prime)))
const START = primes.slice(0, 8).map((prime) => fraction(Math.sqrt(prime)))

const rotate = (word: number, by: number) => (word >>> by) | (word << (32 - by))

/** SHA-256 after FIPS 180-4, for pages served over plain HTTP, where `crypto.subtle` is missing. */
export function digest(message: Uint8Array): Uint8Array {
  const length = Math.ceil((message.length + 9) / 64) * 64
  const padded = new Uint8Array(length)
  padded.set(message)
  padded[message.length] = 0x80
  const view = new DataView(padded.buffer)
  view.setUint32(length - 8, Math.floor(message.length / 2 ** 29))
  view.setUint32(length - 4, message.length << 3)

  const state = new Int32Array(START)
  const words = new Int32Array(64)
  for (let offset = 0; offset < length; offset += 64) {
    for (let i = 0; i < 16; i++) words[i] = view.getInt32(offset + 4 * i)
    for (let i = 16; i < 64; i++) {
      const [near, far] = [words[i - 2], words[i - 15]]
      const nearMix = rotate(near, 17) ^ rotate(near, 19) ^ (near >>> 10)
      const farMix = rotate(far, 7) ^ rotate(far, 18) ^ (far >>> 3)
      words[i] = words[i - 16] + farMix + words[i - 7] + nearMix
    }
    let [a, b, c, d, e, f, g, h] = state
    for (let i = 0; i < 64; i++) {
      const one = h + (rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25)) + ((e & f) ^ (~e & g)) + ROUNDS[i] + words[i]
      const two = (rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22)) + ((a & b) ^ (a & c) ^ (b & c))
      ;[h, g, f, e, d, c, b, a] = [g, f, e, (d + one) | 0, c, b, a, (one + two) | 0]
    }
    ;[a, b, c, d, e, f, g, h].forEach((word, i) => {
      state[i] += word
    })
  }
  const result = new DataView(new ArrayBuffer(32))
  state.forEach((word, i) => void result.setInt32(4 * i, word))
  return new Uint8Array(result.buffer)
}
