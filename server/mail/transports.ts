import { createTransport, type Transporter } from 'nodemailer'
import { isThisMachine, settings } from '../settings'

export interface Message {
  to: string
  subject: string | null
  text: string
}

/** How long a service may say nothing. */
const TIMEOUT = 60_000

let transport: Transporter | undefined

function connect(url: URL) {
  const isNear = isThisMachine(url)
  // The certificate of a mail server on this machine is mostly one that nobody knows; to another one no password goes in the open.
  const security = { ignoreTLS: isNear, requireTLS: !isNear && url.password !== '' }
  return createTransport({ url: url.href, pool: true, ...security, connectionTimeout: TIMEOUT, socketTimeout: TIMEOUT })
}

function sendByMail({ to, subject, text }: Message) {
  const { url, from } = settings.mail!
  transport ??= connect(url)
  return transport.sendMail({
    from,
    // As a record it is one address, whatever signs it has.
    to: { name: '', address: to },
    subject: subject ?? '',
    text,
    // So that nobody's machine answers that he is away.
    headers: { 'Auto-Submitted': 'auto-generated' },
  })
}

/** The form that most gateways take. */
async function sendBySms({ to, text }: Message) {
  const { url, from } = settings.sms!
  const login = [url.username, url.password].map(decodeURIComponent).join(':')
  const { ok, status } = await fetch(url.origin + url.pathname + url.search, {
    method: 'POST',
    headers: { Authorization: `Basic ${Buffer.from(login).toString('base64')}` },
    body: new URLSearchParams({ To: to, From: from, Body: text }),
    signal: AbortSignal.timeout(TIMEOUT),
  })
  // What else it answers may repeat the text.
  if (!ok) throw new Error(`The gateway answers ${status}.`)
}

/** How a letter leaves this machine, as `settings` say. */
export const transports = { mail: sendByMail, sms: sendBySms }
