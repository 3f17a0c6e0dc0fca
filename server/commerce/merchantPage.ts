import type { MerchantAccountLink } from 'qv-core/graphql/generated/schemaTypes'
import { HttpError } from '../http/body'
import type { Handler } from '../http/handler'
import { escapeHtml, redirect, sendPage } from '../http/serverPage'
import { Collection, newId, type Stored } from '../store/collection'
import { groups } from '../store/records'
import { isActive, type MerchantRecord, merchants, paymentIntents } from './paymentRecords'

const LINK_LIFETIME = 60 * 60 * 1000

/** A link to a merchant's page. Anybody who has it can manage the merchant account. */
interface MerchantLink extends Stored {
  merchant: string
  root: string
  expires: number
}
const links = new Collection<MerchantLink>('merchantLinks', { expires: 'expires' })

export function openMerchantPage({ _id: merchant }: MerchantRecord, root: string): MerchantAccountLink {
  const created = Date.now()
  const link = links.insert({ _id: newId(), merchant, root, expires: created + LINK_LIFETIME })
  const [from, to] = [created, link.expires].map((time) => Math.floor(time / 1000))
  return { object: 'account_link', created: from, expires_at: to, url: `${root}/payments/merchant/${link._id}` }
}

function findMerchant(url: URL) {
  const link = links.get(url.pathname.split('/').at(-1))
  const merchant = merchants.get(link?.merchant)
  if (!link || !merchant) throw new HttpError(404, 'This link is no longer valid. Please open the page from the group again.')
  const returnUrl = (to: 'success' | 'refresh') => `${link.root}/g/${merchant.group}?${to}=true`
  return { merchant, returnUrl, isExpired: link.expires < Date.now() }
}

const dollars = (cents: number) => `$${(cents / 100).toFixed(2)}`

export const showMerchant: Handler = (request, response, url) => {
  const { merchant, returnUrl, isExpired } = findMerchant(url)
  if (isExpired) return redirect(response, returnUrl('refresh'))
  const name = escapeHtml(groups.get(merchant.group)?.profile.full_name ?? 'your group')
  const received = paymentIntents.list({ account: merchant._id }, { order: '-created' }).filter(({ status }) => status === 'succeeded')
  const total = received.reduce((sum, { amount }) => sum + amount, 0)
  return sendPage(request, response, {
    title: `Merchant account of ${name}`,
    intro: isActive(merchant)
      ? `The account is active. It has received ${dollars(total)}.`
      : 'With an active account the group can sell. Payments are simulated on this server: no money moves.',
    articles: [
      `<form method="post">
        ${isActive(merchant) ? '' : '<button formaction="?complete">Complete</button>'}<button formaction="?">Back to the group</button>
      </form>`,
      ...received.map(
        ({ amount, description, created }) =>
          `<article><header><b>${dollars(amount)}</b><span>${escapeHtml(description)}</span><time>${new Date(created * 1000).toLocaleString('en')}</time></header></article>`,
      ),
    ],
  })
}

export const completeMerchant = ({ _id }: MerchantRecord) =>
  merchants.update(_id, { charges_enabled: true, payouts_enabled: true, details_submitted: true })

/** Completes the merchant account if the "Complete" button was pressed, and returns to the group. */
export const finishMerchantPage: Handler = (_request, response, url) => {
  const { merchant, returnUrl, isExpired } = findMerchant(url)
  if (!isExpired && url.searchParams.has('complete')) completeMerchant(merchant)
  redirect(response, returnUrl(isExpired ? 'refresh' : 'success'))
}
