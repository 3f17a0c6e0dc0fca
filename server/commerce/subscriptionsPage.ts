import type { Handler } from '../http/handler'
import { demandLocal, plain, redirect, sendPage } from '../http/page'
import { groups, users } from '../records'
import { endMonth } from './localClock'
import { customers, merchants, subscriptions } from './paymentRecords'

/** Lets a month of a subscription pass, so that it is renewed, falls past due or ends. */
export const showSubscriptions: Handler = (request, response) => {
  demandLocal(request)
  const running = subscriptions.list({ status: ['active', 'past_due'] }, { order: 'ends' })
  return sendPage(request, response, {
    title: 'Subscriptions',
    intro:
      running.length > 0
        ? 'A month that ends is paid with the default card. Without a good one the subscription falls past due.'
        : 'Nobody has subscribed yet.',
    articles: running.map(({ _id, customer, account, description, status, current_period_end }) => {
      const person = users.get(customers.get(customer)?.user)?.profile.full_name ?? 'Somebody'
      const group = groups.get(merchants.get(account)?.group)?.profile.full_name ?? ''
      return `<article>
        <header><b>${plain(person)}</b><span>${plain(`${group}, ${description}, ${status}`)}</span>
          <time>until ${new Date(current_period_end * 1000).toLocaleDateString('en')}</time></header>
        <form method="post" action="/payments?end=${_id}"><button>End this month</button></form>
      </article>`
    }),
  })
}

export const endSubscriptionMonth: Handler = (request, response, url) => {
  demandLocal(request)
  const subscription = subscriptions.get(url.searchParams.get('end'))
  if (subscription) endMonth(subscription)
  redirect(response, '/payments')
}
