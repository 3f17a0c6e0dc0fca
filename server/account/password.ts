import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { PASSWORD_REGEX } from 'qv-core/rules/patterns'
import { Brake } from '../brake'
import { callerNow, Turns } from '../http/caller'
import type { UserRecord } from '../records'
import { demand } from '../refusal'

const LENGTH = 32
const hash = promisify<string, Buffer, number, Buffer>(scrypt)
const turns = new Turns(2)

/** It is slow on purpose, and files and answers need the same four threads. */
async function derive(password: string, salt: Buffer): Promise<Buffer> {
  await turns.take()
  return hash(password, salt, LENGTH).finally(() => turns.giveBack())
}

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return [salt, await derive(password, salt)].map((part) => part.toString('base64url')).join('.')
}

const triesAtOne = new Brake(5, 20_000)
const triesAtAll = new Brake(300, 5_000)

/** Whether the caller gives a person's password. He waits after a few wrong ones, nobody else does, and all the same where nobody has the name. */
export async function knowsPassword(password: string, user: UserRecord | undefined, name = ''): Promise<boolean> {
  const caller = callerNow()
  const key = `${user?._id ?? name.slice(0, 100)} ${caller}`
  triesAtAll.take(caller)
  triesAtOne.take(key)
  const isRight = await isPassword(password, user?.password)
  if (isRight) {
    triesAtAll.giveBack(caller)
    triesAtOne.forget(key)
  }
  return isRight
}

/** Takes as long for an account that has no password or isn't there, so that the time tells nothing. */
export async function isPassword(password: string, hash: string | null | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = (hash ?? '').split('.')
  const derived = await derive(password, Buffer.from(salt, 'base64url'))
  const known = Buffer.from(expected, 'base64url')
  return known.length === LENGTH && timingSafeEqual(derived, known)
}

export function demandPassword(password: string | null | undefined): asserts password is string {
  demand(
    password && password.length <= 200 && PASSWORD_REGEX.test(password),
    'The password needs at least eight letters, digits and signs, with a digit and a sign among them, and no blanks or accents.',
  )
}
