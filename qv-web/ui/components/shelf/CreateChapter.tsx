import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAttachedChapterMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EditScreenTagSelect } from '../../dsc/select/EditScreenTagSelect'
import { useErrorToast } from '../generic/useErrorToast'
import './CreateChapter.css'
import { addToCachedParent } from './cachedChildren'
import { NewItemField } from './NewItemField'
import { useTemplates } from './useTemplates'

const CREATE_BLANK_OPTION = '** create-blank'

interface CreateChapterProps {
  /** The card that the chapter is added to. */
  parent: { _id: string; url?: string | null }
  placeholder?: string
  maxLength?: number
  /** With fewer templates than this, there is only a field for a blank chapter. */
  minTemplates?: number
}

/** Adds a chapter to a book or post, blank or from a template. */
export function CreateChapter({ parent, maxLength, minTemplates = 2, placeholder }: CreateChapterProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const showError = useErrorToast()
  const { templates, error } = useTemplates('chapter')
  const [isBlank, setIsBlank] = useState(false)
  const [attachChapter] = useAttachedChapterMutation()

  const create = (title: string, templateUrl?: string) =>
    attachChapter({
      variables: { parentUrl: parent.url ?? '', title: title.trim(), authorID: currentUser?._id, templateUrl },
      update: (cache, { data }) => data?.attachedChapter && addToCachedParent(cache, parent._id, data.attachedChapter._id),
    })

  // Don't show the field while the templates load: they could replace it while the user is typing.
  if (!templates && !error) return null
  if (isBlank || !templates || templates.length < minTemplates)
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
      handleAddToList={(_, url) => (url === CREATE_BLANK_OPTION ? setIsBlank(true) : create('', url).catch(showError))}
    />
  )
}
