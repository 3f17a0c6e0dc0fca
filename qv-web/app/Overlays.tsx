import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { refetchOnFocus } from 'qv-core/client/refetchOnFocus'
import { clearUserSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { useEffect } from 'react'
import { useIdentityDialog } from '../ui/components/account/useIdentityDialog'
import { useConflictDialog } from '../ui/components/editing/useConflictDialog'
import { ErrorBoundary } from '../ui/components/generic/ErrorBoundary'
import { useCutTextNotice } from '../ui/components/generic/useCutTextNotice'
import { usePageFocus } from '../ui/components/generic/usePageFocus'
import { useVisibleFocus } from '../ui/components/generic/useVisibleFocus'
import { SlideMenu } from '../ui/components/navigation/slideMenu/SlideMenu'
import { useReturnToSearch } from '../ui/components/search/useReturnToSearch'
import { RightSidebar } from '../ui/components/sidebar/RightSidebar'
import { ConnectionNotice } from '../ui/dsc/feedback/ConnectionNotice'
import { ModalRenderer } from '../ui/dsc/overlay/ModalRenderer'
import { usePrinting } from '../ui/dsc/overlay/usePrinting'
import { NewToastRenderer } from '../ui/dsc/toast/NewToastRenderer'
import { ToastRenderer } from '../ui/dsc/toast/ToastRenderer'

/** Global effects and everything that is displayed over the pages. */
export default function Overlays() {
  const client = useApolloClient()
  useEffect(() => refetchOnFocus(client), [client])
  useCutTextNotice()
  usePageFocus()
  useVisibleFocus()
  useReturnToSearch()
  usePrinting()
  useConflictDialog()
  useIdentityDialog()
  const userId = useCurrentUser().currentUser?._id
  // If another person logs in here after a session has expired, delete the drafts of the previous user.
  useEffect(() => {
    if (userId) clearUserSessionStorage(userId)
  }, [userId])
  return (
    <>
      <SlideMenu />
      <RightSidebar />
      <ModalRenderer ContentBoundary={ErrorBoundary} />
      <ToastRenderer />
      <NewToastRenderer />
      <ConnectionNotice />
    </>
  )
}
