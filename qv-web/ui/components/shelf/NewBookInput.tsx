import { useTranslation } from 'react-i18next'
import type { Shelf } from './libraryCards'
import { NewItemField } from './NewItemField'
import { useCreateBook } from './useCreateBook'

/** Creates a book on a shelf, starting with its title. */
export function NewBookInput({ shelf }: { shelf: Shelf }) {
  const { t } = useTranslation()
  const createBook = useCreateBook(shelf)
  const placeholder = `${t('common:global.verbs.create', 'Create')} ${t('common:global.constants.cards.types.collection')}...`
  return <NewItemField canBeEmpty placeholder={placeholder} create={async (title) => createBook(title)} />
}
