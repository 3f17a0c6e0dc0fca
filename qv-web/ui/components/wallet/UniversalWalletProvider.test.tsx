// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { type CurrentUser, CurrentUserProvider, useCurrentUser } from 'qv-core/client/currentUser'
import { CredentialWallet } from 'qv-core/services/wallet/CredentialWallet'
import { expect, test } from 'vitest'
import { UniversalWalletProvider, useUniversalWallet } from './UniversalWalletProvider'

test('a credential wallet that opens after its owner has logged out is discarded', async () => {
  const { result } = renderHook(() => ({ ...useCurrentUser(), ...useUniversalWallet() }), {
    wrapper: ({ children }) => (
      <CurrentUserProvider>
        <UniversalWalletProvider>{children}</UniversalWalletProvider>
      </CurrentUserProvider>
    ),
  })
  const walletInstance = await CredentialWallet.build('ab')
  const open = (userId: string) =>
    act(() => result.current.setWallet({ userId, walletInstance, subjectDid: walletInstance.subjectDid, torusUser: { privateKey: 'ab' } }))
  const logInAs = (_id: string | null) => act(() => result.current.setCurrentUser(_id ? ({ _id } as CurrentUser) : null))

  logInAs('anna')
  open('anna')
  expect(result.current.subjectDid).toBe((await CredentialWallet.build('00ab')).subjectDid)
  logInAs('ben')
  open('anna')
  expect(result.current.subjectDid).toBeUndefined()
  open('ben')
  logInAs(null)
  expect(result.current.walletInstance).toBeUndefined()
})
