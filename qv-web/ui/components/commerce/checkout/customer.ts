import i18next from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'

export interface Customer {
  name: string
  email: string
  phoneNumber: string
}
export type CustomerErrors = Partial<Record<keyof Customer | 'quantity', string>>

export const customerFrom = (user: CurrentUser | null | undefined): Customer => ({
  name: user?.profile?.full_name ?? '',
  email: user?.profile?.email ?? '',
  phoneNumber: user?.profile?.phone ?? '',
})

/** Data from the account takes priority over what was typed, also if the user logs in during the checkout. */
export const fillFromAccount = (typed: Customer, account: Customer): Customer => ({
  name: account.name || typed.name,
  email: account.email || typed.email,
  phoneNumber: account.phoneNumber || typed.phoneNumber,
})

/** Validates an order and returns the errors by field. */
export function findCustomerErrors({ name, email, phoneNumber }: Customer, quantity: number | false): CustomerErrors {
  const errors: [keyof CustomerErrors, string | false][] = [
    ['name', name.trim() ? name.length > 50 && 'This name is too long.' : 'Name is required!'],
    [
      'email',
      !EMAIL_REGEX.test(email.toLowerCase()) &&
        i18next.t('common:imports.qvWeb.ui.pages.signup.signupContainer.error.email', 'Please enter your email address.'),
    ],
    ['phoneNumber', !phoneNumber && 'Phone number is required!'],
    ['quantity', !(Number(quantity) >= 1) && 'Please choose a quantity.'],
  ]
  return Object.fromEntries(errors.filter(([, error]) => error))
}

/** The fields to which the server's errors refer. */
export const FIELDS_BY_ERROR: Partial<Record<ErrorCode, keyof Customer>> = { EMAIL_TAKEN: 'email', PHONE_TAKEN: 'phoneNumber' }
