import { availableParallelism, totalmem } from 'node:os'
import { resolve } from 'node:path'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'

const env = process.env

/** Ends a start that can't succeed with a sentence for the person who started it. */
export function exitWith(sentence: string): never {
  console.error(sentence)
  process.exit(1)
}

function readNumber(name: string, fallback: number, most: number, isWhole = true): number {
  const value = Number(env[name] || fallback)
  if (value >= 0 && value <= most && (!isWhole || Number.isInteger(value))) return value
  return exitWith(`${name} must be a ${isWhole ? 'whole ' : ''}number from 0 to ${most}, not "${env[name]}".`)
}

function readAddress(name: string, fallback: string): string {
  const text = env[name] || fallback
  if (/^https?:/.test(text) && URL.canParse(text)) return text.replace(/\/+$/, '')
  return exitWith(`${name} must be an address such as https://example.org, not "${text}".`)
}

/** A host as a page names its own, also when it is written with scheme and path. */
export const readHost = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*$/, '')

function readPerson(name: string): string | undefined {
  const address = env[name]?.trim().toLowerCase()
  if (!address || EMAIL_REGEX.test(address)) return address || undefined
  return exitWith(`${name} must be an email address, not "${address}".`)
}

export interface MailService {
  url: URL
  /** In whose name it brings our letters. */
  from: string
}

/** A service that carries letters. Its address may hold a password, so that no sentence repeats it. */
function readMailService(name: 'MAIL' | 'SMS', scheme: RegExp, example: string): MailService | undefined {
  const address = env[`${name}_URL`]
  const from = env[`${name}_FROM`]
  if (!address) return undefined
  if (!scheme.test(address) || !URL.canParse(address))
    return exitWith(
      `${name}_URL must be an address such as ${example}, with characters such as / or # in the password written as %2F or %23.`,
    )
  if (!from) return exitWith(`Please set ${name}_FROM too: the sender of the emails.`)
  if (name === 'MAIL' && !/[^\s<>]@[^\s<>]/.test(from))
    return exitWith(`MAIL_FROM must have an email address in it, such as Millbrook <post@town.example>, not just "${from}".`)
  return { url: new URL(address), from }
}

export interface PaymentAccount {
  key: string
  /** With these the service signs what it tells us. */
  secrets: string[]
  url: string
}

function readPaymentAccount(): PaymentAccount | undefined {
  const { STRIPE_SECRET_KEY: key, STRIPE_WEBHOOK_SECRET: secret } = env
  if (!key) return undefined
  if (!secret) return exitWith("Please set STRIPE_WEBHOOK_SECRET too: without it the server isn't told about payments.")
  return { key, secrets: secret.split(',').map((each) => each.trim()), url: readAddress('STRIPE_URL', 'https://api.stripe.com') }
}

const cores = availableParallelism()
/** One that writes keeps no more of them busy. */
const MAX_READERS = 8
/** In bytes. A container may have less than the machine. */
export const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY)
/** Twice what a reader takes, so that enough is left for the rest of the server. */
const MEMORY_PER_READER = 400_000_000

const port = readNumber('PORT', 4000, 65_535)
const owner = readPerson('OWNER')
const crowd = owner ? 0 : readNumber('FILL', 0, 10, false)

/** Everything about this server that can be set from outside; docs/operating.md tells it to whoever runs one. */
export const settings = {
  port,
  /** Other machines reach the server only when somebody asks for it. */
  host: env.HOST || '127.0.0.1',
  /** The email address of who looks after everything. Without one the server opens the sample town. */
  owner,
  /** Who has looked after everything until now, and does so no more. */
  formerOwner: readPerson('FORMER_OWNER'),
  /** How much of a large community to fill the database with, for measuring: 1 is all of it, 0.1 a tenth. It has a folder of its own. */
  crowd,
  dataFolder: resolve(env.DATA_FOLDER || 'data', crowd ? `crowd-${crowd}` : ''),
  /** The address that mailed links begin with. */
  rootUrl: readAddress('ROOT_URL', `http://localhost:${port}`),
  /** The same for the quest edition, where it has a host of its own. */
  questUrl: env.QUEST_URL && readAddress('QUEST_URL', ''),
  /** Further hosts with pages of the town: their links are mailed, and their pages may ask this server. */
  hosts: (env.HOSTS ?? '').split(',').map(readHost).filter(Boolean),
  mail: readMailService('MAIL', /^smtps?:\/\//, 'smtp://user:password@mail.example.org:587'),
  sms: readMailService('SMS', /^https?:\/\//, 'https://user:password@sms.example.org/messages'),
  /** Letters that were waiting in a copy of the town may have arrived since: they go out when the owner says so. */
  sendsWaiting: env.SEND_WAITING === 'yes',
  /** The account at the payment service, which takes the money and hands it on to the groups. */
  paymentAccount: readPaymentAccount(),
  /** The password of all sample accounts; made at the first start when it is not given. */
  samplePassword: env.SAMPLE_PASSWORD,
  /** The key file of the account at the push service. Without it no push messages are sent. */
  pushAccount: env.PUSH_ACCOUNT,
  /** A service with the texts of the pages in many languages. */
  translationsUrl: env.TRANSLATIONS_URL && readAddress('TRANSLATIONS_URL', ''),
  /** Threads that answer questions beside the one that writes. */
  readers: readNumber('READERS', cores < 4 ? 0 : Math.min(cores >> 1, MAX_READERS, Math.floor(memory / MEMORY_PER_READER)), 64),
  /** How many proxies of ours stand in front of the server; each adds a line about where a request comes from. */
  proxies: readNumber('PROXIES', 0, 9),
  /** The bytes of one file from people and from visitors, and of all files that one person sends in a day. */
  uploads: { people: 50_000_000, visitors: 10_000_000, daily: 2_000_000_000 },
}

export const isThisMachine = ({ hostname }: URL) => /^((.+\.)?localhost|127\.\d+\.\d+\.\d+|\[::1\])$/.test(hostname)

/** Whether people reach the town on this machine alone. Only there may anything be played: letters, payments, the sample people. */
export const isLocal = () => isThisMachine(new URL(settings.rootUrl)) && settings.proxies === 0

export const isPaymentSimulated = () => isLocal() && !settings.paymentAccount

/** Why nothing can be sold here, for who would like to. */
export const whySalesAreOff = () =>
  isLocal() || settings.paymentAccount
    ? null
    : 'Nothing can be sold here yet: this community has no account with a payment service. Its operator can set one up.'
