import type { Handler } from '../http/handler'
import { ensureLocal, escapeHtml, sendPage } from '../http/serverPage'
import { outbox } from './delivery'

const withLinks = (text: string) => escapeHtml(text).replace(/https?:\/\/[^\s<]+/g, '<a href="$&">$&</a>')

/** Shows the latest messages on a local server. */
export const showOutbox: Handler = (request, response) => {
  // The messages contain everybody's login codes.
  ensureLocal(request)
  const entries = outbox.list({}, { order: '-sent', limit: 100 }).map(
    (message) => `<article>
      <header><b>${escapeHtml(message.subject ?? 'SMS')}</b><span>to ${escapeHtml(message.to)}</span><time>${new Date(message.sent).toLocaleString('en')}</time></header>
      <p>${withLinks(message.text)}</p>
    </article>`,
  )
  return sendPage(request, response, {
    title: 'Outbox',
    intro: 'Emails and text messages sent by this server are shown here.',
    articles: entries.length > 0 ? entries : ['<article>Nothing has been sent yet.</article>'],
    refresh: 5,
  })
}
