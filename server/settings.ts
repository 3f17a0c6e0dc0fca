import { existsSync } from 'node:fs'
import { availableParallelism, totalmem } from 'node:os'
import { resolve } from 'node:path'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'

const env = process.env

/** Stops the start-up with a message for the operator. */
export function exitWith(sentence: string): never {
  console.error(sentence)
  process.exit(1)
}

function readNumber(name: string, fallback: number, max: number, isWhole = true): number {
  const value = Number(env[name] || fallback)
  if (value >= 0 && value <= max && (!isWhole || Number.isInteger(value))) return value
  return exitWith(`${name} must be a ${isWhole ? 'whole ' : ''}number from 0 to ${max}, not "${env[name]}".`)
}

function readUrl(name: string, fallback: string): string {
  const text = env[name] || fallback
  if (/^https?:/.test(text) && URL.canParse(text)) return text.replace(/\/+$/, '')
  return exitWith(`${name} must be a URL such as https://example.org, not "${text}".`)
}

/** The host name in lower case, also from a full URL. */
export const readHost = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*$/, '')

function readEmail(name: string): string | undefined {
  const address = env[name]?.trim().toLowerCase()
  if (!address || EMAIL_REGEX.test(address)) return address || undefined
  return exitWith(`${name} must be an email address, not "${address}".`)
}

export interface MailService {
  url: URL
  /** The sender of the emails or text messages. */
  from: string
}

function readFilePath(name: string): string | undefined {
  const path = env[name]
  return !path || existsSync(path) ? path : exitWith(`${name} must be the path of a file. There is none at ${path}.`)
}

/** An email or SMS transport. Its URL may contain a password, so error messages don't repeat it. */
function readMailService(name: 'MAIL' | 'SMS', scheme: RegExp, example: string): MailService | undefined {
  const address = env[`${name}_URL`]
  const from = env[`${name}_FROM`]
  if (!address) return undefined
  if (!scheme.test(address) || !URL.canParse(address))
    return exitWith(`${name}_URL must be a URL such as ${example}, with characters such as / or # in the password written as %2F or %23.`)
  if (!from) return exitWith(`Please set ${name}_FROM too: the sender of the ${name === 'SMS' ? 'text messages' : 'emails'}.`)
  if (name === 'MAIL' && !/[^\s<>]@[^\s<>]/.test(from))
    return exitWith(`MAIL_FROM must have an email address in it, such as Millbrook <post@town.example>, not just "${from}".`)
  return { url: new URL(address), from }
}

export interface PaymentAccount {
  key: string
  /** Secrets with which the service signs its webhooks. */
  secrets: string[]
  url: string
}

function readPaymentAccount(): PaymentAccount | undefined {
  const { STRIPE_SECRET_KEY: key, STRIPE_WEBHOOK_SECRET: secret } = env
  if (!key) return undefined
  if (!secret) return exitWith("Please set STRIPE_WEBHOOK_SECRET too: without it the server isn't told about payments.")
  return { key, secrets: secret.split(',').map((each) => each.trim()), url: readUrl('STRIPE_URL', 'https://api.stripe.com') }
}

const cores = availableParallelism()
/** The main thread receives all requests, and can't pass on enough of them to keep more readers busy. */
const MAX_READERS = 8
/** In bytes. A container may have less memory than its machine. */
export const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY)
/** In bytes. Twice what a reader thread uses, which leaves enough for the rest of the server. */
const MEMORY_PER_READER = 400_000_000

const port = readNumber('PORT', 4000, 65_535)
const owner = readEmail('OWNER')
const crowd = owner ? 0 : readNumber('FILL', 0, 10, false)

/** Everything that can be configured from outside. docs/operating.md documents it for operators. */
export const settings = {
  port,
  /** Only this machine can reach the server, unless the operator sets another host. */
  host: env.HOST || '127.0.0.1',
  /** Email address of a super admin. Without one, a local server opens the sample data. */
  owner,
  /** Email address of a previous owner, who loses the super admin role. */
  formerOwner: readEmail('FORMER_OWNER'),
  /** For benchmarks: the size of a generated community, where 1 means 2,000 people. It has its own data folder. */
  crowd,
  dataFolder: resolve(env.DATA_FOLDER || 'data', crowd ? `crowd-${crowd}` : ''),
  /** Base URL of links in emails. */
  rootUrl: readUrl('ROOT_URL', `http://localhost:${port}`),
  /** Base URL of links in emails to users of the quest edition, if it has its own host. */
  questUrl: env.QUEST_URL && readUrl('QUEST_URL', ''),
  /** Further hosts of this community: emails may link to them, and their pages may call this server. */
  hosts: (env.HOSTS ?? '').split(',').map(readHost).filter(Boolean),
  mail: readMailService('MAIL', /^smtps?:\/\//, 'smtp://user:password@mail.example.org:587'),
  sms: readMailService('SMS', /^https?:\/\//, 'https://user:password@sms.example.org/messages'),
  /** Emails queued in a restored backup may have been delivered since, so they are only sent if the operator asks for it. */
  sendsWaiting: env.SEND_WAITING === 'yes',
  /** The account at the payment service, which collects the money and passes it on to the groups. */
  paymentAccount: readPaymentAccount(),
  /** Password of all sample accounts. Generated at the first start if not given. */
  samplePassword: env.SAMPLE_PASSWORD,
  /** Path of the push service's key file. Without it no push notifications are sent. */
  pushAccount: readFilePath('PUSH_ACCOUNT'),
  /** A service that provides the client's texts in many languages. */
  translationsUrl: env.TRANSLATIONS_URL && readUrl('TRANSLATIONS_URL', ''),
  /** Number of threads that only answer queries. */
  readers: readNumber('READERS', cores < 4 ? 0 : Math.min(cores >> 1, MAX_READERS, Math.floor(memory / MEMORY_PER_READER)), 64),
  /** Number of our own reverse proxies. Each adds an entry to the header from which the client's IP address is read. */
  proxies: readNumber('PROXIES', 0, 9),
  /** Upload limits in bytes: for one file of a user, for one of a visitor, and for all files of a user in one day. */
  uploads: { people: 50_000_000, visitors: 10_000_000, daily: 2_000_000_000 },
}

export const isThisMachine = ({ hostname }: Pick<URL, 'hostname'>) => /^((.+\.)?localhost|127\.\d+\.\d+\.\d+|\[?::1\]?)$/.test(hostname)

/** Whether the server is only meant for this machine. Simulated payments, the outbox page and sample data exist only then. */
export const isLocal = () => isThisMachine(new URL(settings.rootUrl)) && settings.proxies === 0

export const isPaymentSimulated = () => isLocal() && !settings.paymentAccount

/** Explains to admins why nothing can be sold here. */
export const whySalesAreOff = () =>
  isLocal() || settings.paymentAccount
    ? null
    : 'Nothing can be sold here yet: this community has no account with a payment service. Its operator can set one up.'
