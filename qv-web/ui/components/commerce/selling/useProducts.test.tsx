// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { setSessionToken } from 'qv-core/client/sessionToken'
import { expect, test, vi } from 'vitest'
import { FormDraft } from '../../editing/FormDraft'
import type { SellingGroup } from './sellingGroup'
import { useProducts } from './useProducts'

const updateProducts = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('qv-core/client/currentUser', () => ({ useCurrentUser: () => ({ currentUser: { _id: 'ada' } }) }))
vi.mock('qv-core/graphql/user/generated/mutations', () => ({ useUpdateProductsMutation: () => [updateProducts] }))

const open = () =>
  renderHook(() => useProducts({ _id: 'mill', products: [] } as unknown as SellingGroup), {
    wrapper: ({ children }) => (
      <FormDraft type="products" draftKey="mill">
        {children}
      </FormDraft>
    ),
  }).result
const leavePage = () => window.dispatchEvent(new Event('pagehide'))

test('unsaved products are restored after a reload, and saved ones are not', async () => {
  setSessionToken('ada-token')
  const bread = { name: 'Bread', price: 500 }
  const first = open()
  act(() => first.current.setProducts([bread]))
  leavePage()
  const stored = { ...sessionStorage }
  cleanup()
  Object.assign(sessionStorage, stored)

  const restored = open()
  expect(restored.current.products).toEqual([bread])
  await restored.current.save()
  leavePage()
  expect(updateProducts).toHaveBeenCalledOnce()
  expect(sessionStorage).toHaveLength(0)
})
