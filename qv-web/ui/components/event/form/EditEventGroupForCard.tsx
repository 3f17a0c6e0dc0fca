import { useCardEdit } from '../../card/edit/useCardEdit'
import EditEventGroup from './EditEventGroup'

/** Behind the card of an event group stands the group itself. */
export default function EditEventGroupForCard() {
  const [alias] = useCardEdit().card.aliases ?? []
  return <EditEventGroup group={{ _id: (alias && 'url' in alias && alias.url) || '' }} />
}
