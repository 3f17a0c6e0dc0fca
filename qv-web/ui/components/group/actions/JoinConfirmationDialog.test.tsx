// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { ModalStackProvider } from '../../../dsc/overlay/ModalStackProvider'
import type { ParentNetwork } from './groupDashboardHelpers'
import { JoinConfirmationDialog } from './JoinConfirmationDialog'

afterEach(cleanup)

const harbour = { _id: 'harbour', profile: { full_name: 'Harbour' }, products: [{ price: 1200, type: 'SUBSCRIPTION' }] } as ParentNetwork

test.each([
  ['a request to join', true, 'a subscription fee of $12.00 per month before being able to join.'],
  [
    'the withdrawal of a request to join',
    false,
    'a subscription fee of $12.00 before being able to join. Are you sure you want to cancel your request to join?',
  ],
])('the dialog that confirms %s shows the price of the membership', (_, isRequestingToJoin, sentence) => {
  render(
    <MemoryRouter>
      <ModalStackProvider>
        <JoinConfirmationDialog parentSubscriptionGroup={harbour} isRequestingToJoin={isRequestingToJoin} />
      </ModalStackProvider>
    </MemoryRouter>,
  )
  expect(screen.getByText(/^Membership fee:/).textContent).toBe('Membership fee:\u00a0$12.00')
  expect(screen.getByRole('alert').textContent).toContain(sentence)
})
