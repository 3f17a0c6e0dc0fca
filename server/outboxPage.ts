import { letters } from './delivery'
import type { Handler } from './http/handler'
import { demandLocal, plain, sendPage } from './http/page'

const withLinks = (text: string) => plain(text).replace(/https?:\/\/[^\s<]+/g, '<a href="$&">$&</a>')

/** Where the letters of a town on this machine can be read. */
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
