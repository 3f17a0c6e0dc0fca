import type { ComponentProps } from 'react'
import { useModal } from '../../../dsc/overlay/useModal'
import { SuggestedSearch } from '../../discovery/screens'
import type { LinkableRecord } from './quickLinkEdits'
import { useQuickLinks } from './useQuickLinks'

const FILTERS: ComponentProps<typeof SuggestedSearch>['filters'] = ['All', 'Channels', 'Groups', 'Profiles']

/** Opens a search in which the user picks a link's target. */
export function useQuickLinkSearch() {
  const { newModal } = useModal()
  const { getLinks } = useQuickLinks()
  return (title: string, addResult: (record: LinkableRecord) => void) =>
    newModal(<SuggestedSearch title={title} addResult={addResult} suggestionsFilter={getLinks().quickLinks} filters={FILTERS} />)
}
