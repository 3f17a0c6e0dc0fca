/** Lower-case hexadecimal SHA-256 of a text. */
export async function sha256(text: string): Promise<string> {
  const bytes = new TextEncoder().encode(text)
  // Browsers keep their own hashing from pages that come over an unencrypted network.
  const hash = crypto.subtle
    ? new Uint8Array(await crypto.subtle.digest('SHA-256', bytes))
    : (await import('./sha256Fallback')).digest(bytes)
  return Array.from(hash, (byte) => byte.toString(16).padStart(2, '0')).join('')
}
