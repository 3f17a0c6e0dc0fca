import { useCardEdit } from '../../card/edit/useCardEdit'
import EditEventGroup from './EditEventGroup'

/** Edits the event group that a card refers to. */
export default function EditEventGroupForCard() {
  const [alias] = useCardEdit().card.aliases ?? []
  return <EditEventGroup group={{ _id: (alias && 'url' in alias && alias.url) || '' }} />
}
