import { Brake } from './brake'
import { callerNow } from './http/caller'
import { demandLocal, plain, sendPage } from './http/page'
import type { Handler } from './http/server'
import { settings } from './settings'
import { Collection, type Stored } from './store/collection'
import { moment } from './store/moment'

interface SentLetter extends Stored {
  kind: 'mail' | 'sms'
  to: string
  subject: string | null
  text: string
  sent: string
}
const letters = new Collection<SentLetter>('outbox', { to: 'to', sent: 'sent' })

/** A text that may go out in our name; only `letter` makes one. */
type Letter = string & { readonly isLetter: true }

/** What people have written is one line without links in our letters; a link of ours is a URL. */
export const letter = (parts: TemplateStringsArray, ...values: (string | URL | null | undefined)[]) =>
  String.raw({ raw: parts }, ...values.map((value) => (typeof value === 'string' ? oneLine(value) : (value?.href ?? '')))) as Letter

const oneLine = (text: string) =>
  text
    .replace(/[\s\p{C}]+/gu, ' ')
    .replace(/:\/\/|\.(?=\p{L})/gu, '$& ')
    .slice(0, 200)

const mails = new Brake(20_000, 5_000)
const messages = new Brake(50, 60_000)

/** No mail or SMS leaves this machine: both lie in the outbox page, links and codes included. */
export function sendMail(to: string, subject: Letter, text: Letter) {
  mails.take(callerNow())
  letters.insert({ kind: 'mail', to, subject, text, sent: moment() })
}
export function sendSms(to: string, text: Letter) {
  messages.take(callerNow())
  letters.insert({ kind: 'sms', to, subject: null, text, sent: moment() })
}

export const lettersTo = (to: string) => letters.list({ to }, { order: '-sent' })

const HOST_WORDS = ['sfl', 'skyforge']

/** Where a mailed link leads: only to a host of ours, whatever host the request names. */
export function linkRoot(host: string | null | undefined): string {
  const name = host?.replace(/^https?:\/\//, '').replace(/\/.*$/, '')
  if (!name || HOST_WORDS.includes(name) || !settings.hosts.includes(name)) return settings.rootUrl
  return `https://${name}`
}

export const linkTo = (path: string, host?: string | null) => new URL(linkRoot(host) + path)

const withLinks = (text: string) => plain(text).replace(/https?:\/\/[^\s<]+/g, '<a href="$&">$&</a>')

export const showOutbox: Handler = (request, response) => {
  // It holds everybody's codes.
  demandLocal(request)
  const entries = letters.list({}, { order: '-sent', limit: 100 }).map(
    (letter) => `<article>
      <header><b>${plain(letter.subject ?? 'SMS')}</b><span>to ${plain(letter.to)}</span><time>${new Date(letter.sent).toLocaleString('en')}</time></header>
      <p>${withLinks(letter.text)}</p>
    </article>`,
  )
  return sendPage(request, response, {
    title: 'Outbox',
    intro: 'Mail and SMS of this server end here.',
    articles: entries.length > 0 ? entries : ['<article>Nothing has been sent yet.</article>'],
    refresh: 5,
  })
}
