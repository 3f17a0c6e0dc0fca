import { demandLocal, plain, sendPage } from './http/page'
import type { Handler } from './http/server'
import { settings } from './settings'
import { Collection, type Stored } from './store/collection'
import { moment } from './store/moment'

interface Letter extends Stored {
  kind: 'mail' | 'sms'
  to: string
  subject: string | null
  text: string
  sent: string
}
const letters = new Collection<Letter>('outbox', { to: 'to', sent: 'sent' })

/** No mail or SMS leaves this machine: both lie in the outbox page, links and codes included. */
export const sendMail = (to: string, subject: string, text: string) => letters.insert({ kind: 'mail', to, subject, text, sent: moment() })
export const sendSms = (to: string, text: string) => letters.insert({ kind: 'sms', to, subject: null, text, sent: moment() })

export const lettersTo = (to: string) => letters.list({ to }, { order: '-sent' })

const HOST_WORDS = ['sfl', 'skyforge']

/** Where a mailed link leads: only to a host of ours, whatever host the request names. */
export function linkRoot(host: string | null | undefined): string {
  const name = host?.replace(/^https?:\/\//, '').replace(/\/.*$/, '')
  if (!name || HOST_WORDS.includes(name) || !settings.hosts.includes(name)) return settings.rootUrl
  return `https://${name}`
}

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
