import { compact } from 'qv-core/utilities/objects'
import type { FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { TextField } from '../../dsc/input/TextField'
import type { SearchSource } from '../../dsc/select/describeSearchSource'
import { CARD_CHAPTER } from '../card/cardTypes'
import type { AttachedAlias } from '../composer/attached/attachedContent'
import type { NewPostFormProps } from '../composer/forms/newPostFormProps'
import { useDraftState } from '../editing/FormDraft'
import { SearchSelectCardList } from '../editing/SearchSelectCardList'
import './CreateVoteGalleryForm.css'

/** The chapter's title, preceded by the titles of its containers. */
const pathOf = ({ title, reference }: SearchSource) =>
  compact([reference?.librarySource?.title, reference?.shelfSource?.title, reference?.bookSource?.title, title]).join(' > ')

/** Attaches a vote booth to the post: a question, and the chapter whose posts people vote on. */
export default function CreateVoteGalleryForm({ submit, close, ...props }: NewPostFormProps) {
  const { t } = useTranslation()
  const [title, setTitle] = useDraftState('title', props.title ?? '')
  const [alias, setAlias] = useDraftState<AttachedAlias | undefined>('channel', undefined)

  function choose(chapter: SearchSource) {
    const name = pathOf(chapter)
    setAlias({
      url: chapter.url,
      type: CARD_CHAPTER,
      title: window.prompt(t('common:enter_link_title', 'Enter Link Title : '), name) || name,
      color: '',
      bgImage: chapter.media?.thumb || chapter.reference?.coverImage,
      cardPrompt: chapter.prompt,
    })
  }

  function create(event: FormEvent) {
    event.preventDefault()
    if (!alias) {
      return window.alert(t('common:no_alias_selected', 'Error. Must have at least one alias selected to create a prompt box.'))
    }
    submit({ title, meta: [], aliases: [alias] })
  }

  return (
    <form className="create-vote-gallery" onSubmit={create}>
      <h3>{t('common:create_vote_gallery', 'Create Vote Gallery')}</h3>
      <TextField
        name="title"
        maxLength={256}
        required
        autoComplete="off"
        placeholder={t('common:prompt_title', 'Prompt Title...')}
        value={title}
        onChange={setTitle}
      />
      <SearchSelectCardList
        selected={alias && [{ _id: alias.url ?? '', name: alias.title }]}
        removeItem={() => setAlias(undefined)}
        types={[CARD_CHAPTER]}
        disableRenderChildren
        renderNoResults
        onSelect={choose}
      />
      <footer>
        <Button variant="quiet" onClick={close}>
          {t('common:global.verbs.cancel', 'Cancel')}
        </Button>
        <Button type="submit">{t('common:global.verbs.create', 'Create')}</Button>
      </footer>
    </form>
  )
}
