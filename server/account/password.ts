import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { PASSWORD_REGEX } from 'qv-core/utilities/patterns'
import { demand } from '../refusal'

const derive = promisify<string, Buffer, number, Buffer>(scrypt)
const LENGTH = 32

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return [salt, await derive(password, salt, LENGTH)].map((part) => part.toString('base64url')).join('.')
}

/** Takes as long for an account that has no password or isn't there, so that the time tells nothing. */
export async function isPassword(password: string, hash: string | null | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = (hash ?? '').split('.')
  const derived = await derive(password, Buffer.from(salt, 'base64url'), LENGTH)
  const known = Buffer.from(expected, 'base64url')
  return known.length === LENGTH && timingSafeEqual(derived, known)
}

export function demandPassword(password: string | null | undefined): asserts password is string {
  demand(
    password && password.length <= 200 && PASSWORD_REGEX.test(password),
    'The password needs at least eight letters, digits and signs, with a digit and a sign among them.',
  )
}
