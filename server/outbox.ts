import { HttpError, send } from './http/exchange'
import type { Handler } from './http/server'
import { settings } from './settings'
import { Collection, type Stored } from './store/collection'

interface Letter extends Stored {
  kind: 'mail' | 'sms'
  to: string
  subject: string | null
  text: string
  sent: number
}
const letters = new Collection<Letter>('outbox', { to: 'to', sent: 'sent' })

/** No mail or SMS leaves this machine: both lie in the outbox page, links and codes included. */
export const sendMail = (to: string, subject: string, text: string) => letters.insert({ kind: 'mail', to, subject, text, sent: Date.now() })
export const sendSms = (to: string, text: string) => letters.insert({ kind: 'sms', to, subject: null, text, sent: Date.now() })

export const lettersTo = (to: string) => letters.list({ to }, { order: '-sent' })

const HOST_WORDS = ['sfl', 'skyforge']

/** Where a mailed link leads: only to a host of ours, whatever host the request names. */
export function linkRoot(host: string | null | undefined): string {
  const name = host?.replace(/^https?:\/\//, '').replace(/\/.*$/, '')
  if (!name || HOST_WORDS.includes(name) || !settings.hosts.includes(name)) return settings.rootUrl
  return `https://${name}`
}

const plain = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
const withLinks = (text: string) => plain(text).replace(/https?:\/\/[^\s<]+/g, '<a href="$&">$&</a>')

export const showOutbox: Handler = (request, response) => {
  // It holds everybody's codes: for the person at this machine, not for the network.
  if (!/^(::1|(::ffff:)?127\.)/.test(request.socket.remoteAddress ?? ''))
    throw new HttpError(403, 'The outbox is open on the server itself only.')
  const entries = letters.list({}, { order: '-sent', limit: 100 }).map(
    (letter) => `<article>
      <header><b>${plain(letter.subject ?? 'SMS')}</b><span>to ${plain(letter.to)}</span><time>${new Date(letter.sent).toLocaleString('en')}</time></header>
      <p>${withLinks(letter.text)}</p>
    </article>`,
  )
  const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <meta http-equiv="refresh" content="5"><title>Outbox</title>
    <style>
      body { max-width: 620px; margin: 40px auto; padding: 0 16px; font: 15px/23px system-ui; color: #1b2430; background: #f4f6f9 }
      article { margin: 12px 0; padding: 16px 20px; border-radius: 14px; background: #fff; box-shadow: 0 1px 3px #1b24301a; overflow-wrap: anywhere }
      header { display: flex; flex-wrap: wrap; gap: 4px 12px } span, time { color: #5b6776 } time { margin-left: auto; font-size: 13px }
      p { margin: 8px 0 0; white-space: pre-line } a { color: #0076c5 }
    </style>
    <h1>Outbox</h1><p>Mail and SMS of this server end here.</p>${entries.join('') || '<article>Nothing has been sent yet.</article>'}</html>`
  return send(request, response, page, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' })
}
