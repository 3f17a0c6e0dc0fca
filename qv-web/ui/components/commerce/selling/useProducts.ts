import { useUpdateProductsMutation } from 'qv-core/graphql/user/generated/mutations'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { flushSync } from 'react-dom'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useDraftChanges } from '../../editing/useDraftChanges'
import { isEventGroup } from '../../group/group'
import { type TicketProductState, toProductInput } from './productEntry'
import type { SellingGroup } from './sellingGroup'

/** The state of a group's products while they are edited. */
export function useProducts(group: SellingGroup) {
  const { before, edited, change, forget } = useDraftChanges<{ products: TicketProductState[] | null }>(group)
  const initial: TicketProductState[] = before.products ?? group.products ?? []
  const products = edited.products ?? initial
  const [updateProducts] = useUpdateProductsMutation({
    refetchQueries: ['GroupDashboard', 'GetEventGroup'],
    awaitRefetchQueries: true,
  })
  const isChanged = !isSame(products, initial)
  useConfirmBeforeClosing(isChanged)

  async function save() {
    if (!isChanged) return
    const [inputs, previous] = [products, initial].map((list) => list.map((product) => toProductInput(product, isEventGroup(group))))
    await updateProducts({ variables: { inputs, before: previous, upsert: true, groupId: group._id } })
    // Render synchronously, which also deletes the draft: the caller may leave the page next, and saved products must not be restored.
    flushSync(forget)
  }
  return { products, setProducts: (products: TicketProductState[]) => change({ products }), save }
}

export type Products = ReturnType<typeof useProducts>
