import type { Handler } from '../http/handler'
import { ensureLocal, escapeHtml, redirect, sendPage } from '../http/serverPage'
import { groups, users } from '../store/records'
import { customers, merchants, subscriptions } from './paymentRecords'
import { skipToMonthEnd } from './simulatedRenewals'

/** For development: ends the month of a subscription, so that it is renewed, becomes past due or ends. */
export const showSubscriptions: Handler = (request, response) => {
  ensureLocal(request)
  const running = subscriptions.list({ status: ['active', 'past_due'] }, { order: 'ends' })
  return sendPage(request, response, {
    title: 'Subscriptions',
    intro:
      running.length > 0
        ? 'Each new month is paid with the default card. Without a valid one the subscription becomes past due.'
        : 'Nobody has subscribed yet.',
    articles: running.map(({ _id, customer, account, description, status, current_period_end }) => {
      const person = users.get(customers.get(customer)?.user)?.profile.full_name ?? 'Somebody'
      const group = groups.get(merchants.get(account)?.group)?.profile.full_name ?? ''
      return `<article>
        <header><b>${escapeHtml(person)}</b><span>${escapeHtml(`${group}, ${description}, ${status}`)}</span>
          <time>until ${new Date(current_period_end * 1000).toLocaleDateString('en')}</time></header>
        <form method="post" action="/payments?end=${_id}"><button>End this month</button></form>
      </article>`
    }),
  })
}

export const endSubscriptionMonth: Handler = (request, response, url) => {
  ensureLocal(request)
  const subscription = subscriptions.get(url.searchParams.get('end'))
  if (subscription) skipToMonthEnd(subscription)
  redirect(response, '/payments')
}
