import { expect, test } from 'vitest'
import { describeNextDate, findMembershipOrder, getSubscriptionAction, getSubscriptionHeading } from './membershipState'

const at = (day: string) => Date.parse(`${day}T12:00`) / 1000
const order = (status: string, next?: string) => ({
  subscription: { status, current_period_end: at('2024-04-05') },
  subscriptionUpcomingInvoice: next ? { period_end: at(next) } : null,
})

test.each([
  ['active', '2024-03-05', 'cancel', 'Active Subscription', 'Next invoice on March 5, 2024'],
  ['active', undefined, 'reactivate', 'Active Subscription Cancels April 5', 'Subscription cancelled, ends April 5'],
  ['past_due', undefined, 'renew', 'Subscription payment is past due', ''],
  ['unpaid', undefined, 'renew', 'Subscription payment is due', ''],
  ['trialing', '2024-03-05', undefined, 'Trial Subscription', 'Next invoice on March 5, 2024'],
  ['canceled', undefined, undefined, 'Subscription Canceled', ''],
])(
  'a subscription with status %s and the next invoice on %s has the action %s and the heading "%s"',
  (status, next, action, heading, line) => {
    expect(getSubscriptionAction(order(status, next))).toBe(action)
    expect(getSubscriptionHeading(order(status, next)).label).toBe(heading)
    expect(describeNextDate(order(status, next))).toBe(line)
  },
)

test('while a group sells nothing, its members see no next invoice, only the end of a cancelled subscription', () => {
  expect(describeNextDate(order('active', '2024-03-05'), true)).toBe('')
  expect(describeNextDate(order('active'), true)).toBe('Subscription cancelled, ends April 5')
})

test("findMembershipOrder returns the latest subscription that hasn't ended", () => {
  const [ended, running] = [order('canceled'), order('past_due')]
  expect(findMembershipOrder([{ subscription: null }, ended, running])).toBe(running)
  expect(findMembershipOrder([ended])).toBeUndefined()
})
