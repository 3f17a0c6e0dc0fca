import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAttachedChapterMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EditScreenTagSelect } from '../../dsc/select/EditScreenTagSelect'
import { useFailureToast } from '../generic/useFailureToast'
import './CreateChapter.css'
import { NewItemField } from './NewItemField'
import { addToPlace } from './placeLists'
import { useTemplates } from './useTemplates'

const CREATE_BLANK_OPTION = '** create-blank'

interface CreateChapterProps {
  /** The card that gets the chapter. */
  place: { _id: string; url?: string | null }
  placeholder?: string
  maxLength?: number
  /** How many templates there must be for a choice. */
  leastTemplates?: number
}

/** Adds a chapter to a book or a post, blank or from a template. */
export function CreateChapter({ place, maxLength, leastTemplates = 2, placeholder }: CreateChapterProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const sayFailure = useFailureToast()
  const { templates, error } = useTemplates('chapter')
  const [isBlank, setIsBlank] = useState(false)
  const [attachChapter] = useAttachedChapterMutation()

  const create = (title: string, templateUrl?: string) =>
    attachChapter({
      variables: { parentUrl: place.url ?? '', title: title.trim(), authorID: currentUser?._id, templateUrl },
      update: (cache, { data }) => data?.attachedChapter && addToPlace(cache, place._id, data.attachedChapter._id),
    })

  // A field that others would take the place of is no place to write in.
  if (!templates && !error) return null
  if (isBlank || !templates || templates.length < leastTemplates)
    return (
      <NewItemField
        placeholder={placeholder ?? t('common:imports.qvWeb.ui.components.chapter.createChapter.new_chapter', 'Create Channel...')}
        maxLength={maxLength}
        autoFocus={isBlank}
        create={create}
      />
    )

  const options = templates.map(({ title, url }) => ({ text: title ?? '', value: url ?? '' }))
  return (
    <EditScreenTagSelect
      target="new-chapter-field"
      placeholder={placeholder ?? `${t('common:global.verbs.create', 'Create')} ${t('common:global.constants.cards.types.channel')}...`}
      options={[...options, { text: '- Blank -', value: CREATE_BLANK_OPTION }]}
      overrideContainerStyle="assistant-new-item-field-container"
      overrideSelectOptionItemClass="create-chapter-dropdown"
      handleAddToList={(_, url) => (url === CREATE_BLANK_OPTION ? setIsBlank(true) : create('', url).catch(sayFailure))}
    />
  )
}
