import { useApolloClient } from '@apollo/client/react'
import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useDrawer } from '../../sidebar/useDrawer'

const log = logger('useFullPageLoad')

/** How long the sidebar takes to close, in ms. */
const SLIDE_TIME = 400

/** Closes the sidebar and loads a page from scratch, because a new group changes the user's permissions, menus and lists. */
export function useFullPageLoad() {
  const client = useApolloClient()
  const { closeDrawer } = useDrawer()
  return async function open(path: string) {
    closeDrawer()
    await sleep(SLIDE_TIME)
    await client.clearStore().catch((error) => log.error(error))
    leavePage(() => window.location.assign(path))
  }
}
