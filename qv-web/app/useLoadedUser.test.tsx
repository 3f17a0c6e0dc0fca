// @vitest-environment happy-dom
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { render, waitFor } from '@testing-library/react'
import { CurrentUserProvider, useCurrentUser } from 'qv-core/client/currentUser'
import { setSessionToken } from 'qv-core/client/sessionToken'
import { complete } from 'qv-core/client/testing'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { of, throwError } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { ToastProvider } from '../ui/dsc/toast/ToastProvider'
import UserLoader from './useLoadedUser'

vi.mock('../ui/components/wallet/useWallet', () => ({ useWallet: () => ({ initWallet: () => undefined }) }))

const Name = () => useCurrentUser().currentUser?._id

it('asks again for whoever is logged in until he is known', async () => {
  setSessionToken('ada-token')
  const data = complete(CurrentUserSimple, { currentUser: { __typename: 'User', _id: 'ada' } })
  let lost = 2
  const server = new ApolloLink(() => (lost-- > 0 ? throwError(() => new TypeError('Failed to fetch')) : of({ data })))
  const client = new ApolloClient({ cache: new InMemoryCache(), link: server })
  const { container } = render(
    <ApolloProvider client={client}>
      <CurrentUserProvider>
        <ToastProvider>
          <UserLoader report={() => undefined} />
          <Name />
        </ToastProvider>
      </CurrentUserProvider>
    </ApolloProvider>,
  )
  await waitFor(() => expect(container.textContent).toBe('ada'), { timeout: 30_000 })
})
