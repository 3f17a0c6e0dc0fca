import { createTransport, type Transporter } from 'nodemailer'
import { isThisMachine, settings } from '../settings'

export interface Message {
  to: string
  subject: string | null
  text: string
}

/** How long to wait for a connection to the mail service, or for the SMS gateway, in ms. */
const TIMEOUT = 60_000
/** Some firewalls silently drop a connection that isn't used for a few minutes, and the next email would wait for a response in vain. */
const IDLE_TIMEOUT = 60_000

let transport: Transporter | undefined

function connect(url: URL) {
  const isLocal = isThisMachine(url)
  // A mail server on this machine usually has a self-signed certificate. Others only get the password over an encrypted connection.
  const security = { ignoreTLS: isLocal, requireTLS: !isLocal && url.password !== '' }
  // Responses have the default timeout of ten minutes. A service that scans emails may need that long, and an email that it accepts after a
  // timeout is delivered twice.
  return createTransport({ url: url.href, pool: true, ...security, connectionTimeout: TIMEOUT, idleTimeout: IDLE_TIMEOUT })
}

function sendByMail({ to, subject, text }: Message) {
  const { url, from } = settings.mail!
  transport ??= connect(url)
  return transport.sendMail({
    from,
    // An object, because a string could be parsed as several recipients.
    to: { name: '', address: to },
    subject: subject ?? '',
    text,
    // Prevents out-of-office replies.
    headers: { 'Auto-Submitted': 'auto-generated' },
  })
}

/** The form fields that most SMS gateways expect. */
async function sendBySms({ to, text }: Message) {
  const { url, from } = settings.sms!
  const credentials = [url.username, url.password].map(decodeURIComponent).join(':')
  const { ok, status } = await fetch(url.origin + url.pathname + url.search, {
    method: 'POST',
    headers: { Authorization: `Basic ${Buffer.from(credentials).toString('base64')}` },
    body: new URLSearchParams({ To: to, From: from, Body: text }),
    signal: AbortSignal.timeout(TIMEOUT),
  })
  // Only the status, because the rest of the response may repeat the message.
  if (!ok) throw new Error(`The SMS gateway responded with status ${status}.`)
}

export const transports = { mail: sendByMail, sms: sendBySms }
