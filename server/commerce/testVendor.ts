import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'

// A fake payment service for tests. It answers the shop's HTTP requests, and simulates buyers and the passing of time.

type Value = string | number | boolean | null | undefined | VendorObject | Value[]
interface VendorObject {
  [name: string]: Value
}
type StoredObject = VendorObject & { id: string; object: string }

class VendorError extends Error {
  constructor(
    readonly type: 'card_error' | 'invalid_request_error',
    message: string,
    readonly code?: string,
  ) {
    super(message)
  }
}

/** Parses "items[0][price]=1" into nested objects. */
function readForm(form: string): VendorObject {
  const fields: VendorObject = {}
  for (const [name, value] of new URLSearchParams(form)) {
    const path = name.split(/[[\]]+/).filter(Boolean)
    let target = fields
    for (const part of path.slice(0, -1)) {
      target[part] ??= {}
      target = target[part] as VendorObject
    }
    target[path.at(-1)!] = /^\d+$/.test(value) ? Number(value) : value === 'true' || value === 'false' ? value === 'true' : value || null
  }
  return fields
}

const MONTH = 30 * 24 * 60 * 60

export class TestVendor {
  private readonly objects = new Map<string, StoredObject>()
  private count = 0
  private readonly server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url!, 'http://here')
    const form = readForm(await text(request))
    const send = (status: number, body: object) =>
      response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body))
    try {
      const [, , kind = '', id = '', action = ''] = pathname.split('/')
      if (action === 'payment_methods') send(200, { data: this.cardsOf(id) })
      else send(200, request.method === 'GET' ? this.get(id) : this.handle(request.method === 'DELETE' ? 'cancel' : action, kind, id, form))
    } catch (error) {
      if (!(error instanceof VendorError)) throw error
      send(error.type === 'card_error' ? 402 : 400, { error: { type: error.type, message: error.message, code: error.code } })
    }
  })

  async open(): Promise<string> {
    await new Promise<void>((resolve) => this.server.listen(0, '127.0.0.1', resolve))
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`
  }
  close = () => this.server.close()

  get<Kind extends VendorObject = VendorObject>(id: string): Kind & StoredObject {
    const stored = this.objects.get(id)
    if (!stored) throw new VendorError('invalid_request_error', `No such object: '${id}'`, 'resource_missing')
    return stored as Kind & StoredObject
  }
  cardsOf = (customer: string) =>
    [...this.objects.values()].filter((each) => each.object === 'payment_method' && each.customer === customer)
  private change = (id: string, changes: VendorObject) => Object.assign(this.get(id), changes)

  private add(object: string, members: VendorObject): StoredObject {
    const id = `${object}_${++this.count}`
    const record = { id, object, created: Math.floor(Date.now() / 1000), livemode: false, description: null, ...members }
    this.objects.set(id, record)
    return record
  }

  private handle(action: string, kind: string, id: string, form: VendorObject): VendorObject {
    const create = creators[kind]
    if (!id && create) return create(this, form)
    if (action) return actions[action]!(this, id, form)
    return this.change(id, form)
  }

  addPayment = (members: VendorObject) =>
    this.add('payment_intent', {
      status: 'requires_payment_method',
      client_secret: `secret_${this.count}`,
      receipt_email: null,
      ...members,
    })

  /** An invoice for a month that begins now. */
  addInvoice(subscription: StoredObject, total: number) {
    const { customer, currency } = subscription
    const payment_intent = this.addPayment({ amount: total, currency, customer, invoice: null })
    const now = Math.floor(Date.now() / 1000)
    const invoice = this.add('invoice', {
      parent: { subscription_details: { subscription: subscription.id } },
      payments: { data: [{ payment: { type: 'payment_intent', payment_intent } }] },
      status: 'open',
      total,
      currency,
      period_start: now,
      period_end: now,
      collection_method: 'charge_automatically',
    })
    payment_intent.invoice = invoice.id
    subscription.latest_invoice = invoice.id
    const period = { current_period_start: now, current_period_end: now + MONTH }
    Object.assign(((subscription.items as VendorObject).data as VendorObject[])[0]!, period)
    return invoice
  }
  addObject = this.add.bind(this)

  /** Marks a payment as made, and returns the records that the service would send webhooks about. */
  pay(id: string): StoredObject[] {
    const payment = this.change(id, { status: 'succeeded' })
    if (!payment.invoice) return [payment]
    const invoice = this.change(String(payment.invoice), { status: 'paid' })
    const { subscription } = (invoice.parent as VendorObject).subscription_details as VendorObject
    // The service keeps the buyer's card for the next invoices.
    this.add('payment_method', { customer: payment.customer })
    return [payment, invoice, this.change(String(subscription), { status: 'active' })]
  }
}

const creators: Record<string, (vendor: TestVendor, form: VendorObject) => StoredObject> = {
  customers: (vendor, form) => vendor.addObject('customer', { invoice_settings: { default_payment_method: null }, ...form }),
  payment_methods(vendor, { card }) {
    if ((card as VendorObject).token === 'tok_declined') throw new VendorError('card_error', 'Your card was declined.')
    return vendor.addObject('payment_method', {
      customer: null,
      card: { display_brand: 'visa', last4: '4242', exp_month: 12, exp_year: 2099 },
    })
  },
  payment_intents: (vendor, form) => vendor.addPayment(form),
  prices: (vendor, form) => vendor.addObject('price', form),
  coupons: (vendor, form) => vendor.addObject('coupon', form),
  accounts: (vendor, form) =>
    vendor.addObject('account', { ...form, charges_enabled: false, payouts_enabled: false, details_submitted: false }),
  account_links: (_, { return_url }) => ({ id: '', object: 'account_link', url: return_url }),
  subscriptions(vendor, { items, discounts, ...form }) {
    const price = vendor.get(String((items as VendorObject[])[0]!.price))
    const coupon = (discounts as VendorObject[] | undefined)?.[0]?.coupon
    const subscription = vendor.addObject('subscription', {
      ...form,
      status: 'incomplete',
      currency: price.currency,
      items: { data: [{ price }] },
      cancel_at_period_end: false,
      cancel_at: null,
    })
    vendor.addInvoice(subscription, Number(price.unit_amount) - (coupon ? Number(vendor.get(String(coupon)).amount_off) : 0))
    return subscription
  },
}

const actions: Record<string, (vendor: TestVendor, id: string, form: VendorObject) => VendorObject> = {
  attach: (vendor, id, form) => Object.assign(vendor.get(id), form),
  detach: (vendor, id) => Object.assign(vendor.get(id), { customer: null }),
  login_links: () => ({ object: 'login_link', url: 'https://vendor.example/express' }),
  void(vendor, id) {
    const invoice = vendor.get(id)
    if (invoice.status !== 'open') throw new VendorError('invalid_request_error', 'You can only void open invoices.')
    const [{ payment }] = (invoice.payments as { data: [{ payment: VendorObject }] }).data
    Object.assign(payment.payment_intent as VendorObject, { status: 'canceled' })
    return Object.assign(invoice, { status: 'void' })
  },
  cancel(vendor, id, form) {
    const record = vendor.get(id)
    if (record.status === 'succeeded' || record.invoice)
      throw new VendorError('invalid_request_error', 'You cannot cancel this PaymentIntent.')
    return Object.assign(record, { status: 'canceled', ...form })
  },
}
