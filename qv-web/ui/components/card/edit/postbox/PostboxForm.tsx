import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { DragHandle } from '../../../../dsc/drag/DragHandle'
import { moveItem } from '../../../../dsc/drag/moveItem'
import { useDragRow } from '../../../../dsc/drag/useDragRow'
import { TrashIcon } from '../../../../dsc/icons'
import '../../../../dsc/input/field.css'
import { SearchBoxCards } from '../../../../dsc/select/SearchBoxCards'
import '../../../composer/forms/ChannelList.css'
import type { Text } from '../../../editing/EditFields'
import { LineInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'
import { CARD_BOOK, CARD_CHAPTER } from '../../cardTypes'
import './PostboxForm.css'
import { getPromptOf, type Prompt, withPrompts } from './prompts'

const titleText: Text = () => 'Prompt Title...'

/** The channels into which a postbox leads, with what each asks for. */
export function PostboxForm() {
  const { state, handleUpdateState } = useCardValues()
  const prompts: Prompt[] = state.aliases ?? []
  const change = (next: Prompt[]) => handleUpdateState(({ title }) => withPrompts(next, title))
  const isSeveral = prompts.length > 1
  return (
    <div className="channel-list">
      {isSeveral && <LineInput member="title" maxLength={256} placeholder={titleText} />}
      <ol>
        {prompts.map((prompt) => (
          <DraggablePrompt
            key={prompt.url}
            prompt={prompt}
            canMove={isSeveral}
            takePlace={(moved) => change(moveItem(prompts, moved, prompt))}
            write={(title) => change(prompts.map((each) => (each === prompt ? { ...each, title } : each)))}
            remove={() => change(prompts.filter((each) => each !== prompt))}
          />
        ))}
      </ol>
      <SearchBoxCards
        // Empty again after a choice.
        key={prompts.length}
        type="cards"
        types={[CARD_CHAPTER, CARD_BOOK]}
        childrenTypes={[CARD_CHAPTER]}
        getChildren={10}
        showEmpty
        isOffered={({ type, url }) => type === CARD_CHAPTER && prompts.every((prompt) => prompt.url !== url)}
        renderNoResults
        fullWidth
        placeholderText="Search Prompts"
        onSelect={(chapter) => change([...prompts, getPromptOf(chapter)])}
      />
    </div>
  )
}

interface DraggablePromptProps {
  prompt: Prompt
  canMove: boolean
  /** Another row was let go on this one. */
  takePlace(moved: Prompt): void
  write(text: string): void
  remove(): void
}

function DraggablePrompt({ prompt, canMove, takePlace, write, remove }: DraggablePromptProps) {
  const { t } = useTranslation()
  const { row, state, handle } = useDragRow<Prompt, HTMLLIElement>(prompt, takePlace)
  const name = prompt.item?.title ?? ''
  return (
    <li ref={row} data-drag={state} className="postbox-prompt-row">
      {canMove && <DragHandle name={name} {...handle} />}
      <label>
        <strong>{name}</strong>
        <input
          name="prompt"
          className="text-field"
          maxLength={256}
          autoComplete="off"
          placeholder={prompt.item?.prompt || t('common:prompt_text', 'What do you ask for?')}
          value={prompt.title ?? ''}
          onChange={({ target }) => write(target.value)}
        />
      </label>
      <IconButton label={t('common:remove_channel', { defaultValue: 'Remove {{name}}', name })} onClick={remove}>
        <TrashIcon size={18} />
      </IconButton>
    </li>
  )
}
