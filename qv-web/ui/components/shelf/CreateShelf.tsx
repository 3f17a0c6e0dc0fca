import type { DocumentNode } from 'graphql'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAttachedShelfMutation } from 'qv-core/graphql/card/generated/mutations'
import { toSlug } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import { NewItemField } from './NewItemField'

interface CreateShelfProps {
  card: { url?: string | null }
  activeQuery: { query: DocumentNode }
}

export function CreateShelf({ card, activeQuery }: CreateShelfProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [attachShelf] = useAttachedShelfMutation({ refetchQueries: [activeQuery.query] })
  const userId = currentUser?._id

  const create = (title: string) =>
    attachShelf({ variables: { parentUrl: card.url ?? '', title, url: toSlug(title), authorID: userId, ownerID: userId } })
  return (
    <NewItemField placeholder={t('common:imports.qvWeb.ui.components.shelf.createShelf.input_placeholder', 'New shelf')} create={create} />
  )
}
