import { useUpdateProductsMutation } from 'qv-core/graphql/user/generated/mutations'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useState } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { isEventGroup } from '../../group/group'
import { type TicketProductState, toProductInput } from './productEntry'
import type { SellingGroup } from './sellingGroup'

/** The state of a group's products while they are edited. */
export function useProducts(group: SellingGroup) {
  const [initial] = useState<TicketProductState[]>(group.products ?? [])
  const [products, setProducts] = useState(initial)
  const [updateProducts] = useUpdateProductsMutation({
    refetchQueries: ['GroupDashboard', 'GetEventGroup'],
    awaitRefetchQueries: true,
  })
  const isChanged = !isSame(products, initial)
  useConfirmBeforeClosing(isChanged)

  async function save() {
    if (!isChanged) return
    const [inputs, before] = [products, initial].map((list) => list.map((product) => toProductInput(product, isEventGroup(group))))
    await updateProducts({ variables: { inputs, before, upsert: true, groupId: group._id } })
  }
  return { products, setProducts, save }
}

export type Products = ReturnType<typeof useProducts>
