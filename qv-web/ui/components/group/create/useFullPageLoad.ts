import { useApolloClient } from '@apollo/client/react'
import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useDrawer } from '../../sidebar/useDrawer'

const log = logger('useFreshPage')

const SLIDE_TIME = 400

/** Leaves the sidebar for a page that is loaded in full: with a new group the person has other rights, menus and lists. */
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
