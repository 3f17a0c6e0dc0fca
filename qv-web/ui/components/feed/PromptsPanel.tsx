import type { ContentCard } from '../card/contentCard'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import { useDrawer } from '../sidebar/useDrawer'
import { PromptChannelSelector } from './PromptChannelSelector'
import { getPostboxChannels } from './postboxChannels'

/** The channels of a post box, in the right sidebar. */
export default function PromptsPanel({ options: { card } }: SidebarPanelProps<{ card: ContentCard }>) {
  const { closeDrawer } = useDrawer()
  return <PromptChannelSelector channels={getPostboxChannels(card)} title={card.title} close={closeDrawer} />
}
