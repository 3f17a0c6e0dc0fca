import {
  useCreateStripeConnectedAccountMutation,
  useGenerateConnectedAccountLoginLinkMutation,
} from 'qv-core/graphql/user/generated/mutations'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useAction } from '../../generic/useAction'
import type { SellingGroup } from './sellingGroup'

export interface MerchantAccountProps {
  group: SellingGroup
  /** Called before the browser leaves the page, as unsaved products would be lost. */
  saveProducts(): Promise<unknown>
}

/** Opens the payment service's own pages, which lead back to the group. */
export function useMerchantPages({ group: { _id: groupId }, saveProducts }: MerchantAccountProps) {
  const [createAccount] = useCreateStripeConnectedAccountMutation()
  const [createLoginLink] = useGenerateConnectedAccountLoginLinkMutation()

  async function leaveFor(url: string | null | undefined) {
    if (!url) return
    await saveProducts()
    leavePage(() => window.location.assign(url))
  }
  const [setUp, settingUp] = useAction(async (details: { email: string; country: string }) => {
    const { data } = await createAccount({ variables: { input: { groupId, ...details }, host: window.location.host } })
    await leaveFor(data?.onboardGroupConnectedAccount?.url)
  })
  const [openDashboard, opening] = useAction(async () => {
    const { data } = await createLoginLink({ variables: { groupId } })
    await leaveFor(data?.generateConnectedAccountLoginLink?.url)
  })
  return { setUp, isSettingUp: settingUp.isRunning, openDashboard, isOpening: opening.isRunning }
}
