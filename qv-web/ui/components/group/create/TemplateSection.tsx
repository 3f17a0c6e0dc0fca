import { useArchiveCardMutation, useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { ArrowLeftIcon, PlusIcon, PreferencesIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { ToggleButton } from '../../../dsc/input/ToggleButton'
import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { getDefaultFilter } from '../../card/defaultFilter'
import { UpdateCardContainer } from '../../card/screens'
import { ChapterFeed } from '../../chapter/ChapterFeed'
import { NewPostBox } from '../../composer/NewPostBox'
import { useAction } from '../../generic/useAction'
import { asCard } from '../../shelf/libraryCards'
import { hasOwnPrompt, type Section } from './sections'

interface TemplateSectionProps {
  section: Section
  /** The group whose checklist marks the section as done after the first post. */
  groupId: string
}

/** A section with a switch that archives or restores it. While it is on, the section can be edited and filled with posts. */
export function TemplateSection({ section, groupId }: TemplateSectionProps) {
  const { t } = useTranslation()
  const [archive] = useArchiveCardMutation()
  const isOn = !section.isArchived
  const [toggle] = useAction(() => archive({ variables: { cardUrl: section.url ?? '', unarchive: !isOn } }))

  return (
    <section className="template-section" aria-label={section.title ?? undefined}>
      <div className="template-section-head">
        <div>
          <h4>{section.title}</h4>
          <p>{section.description}</p>
        </div>
        <ToggleButton
          name={section.title ?? ''}
          aria-label={section.title ?? undefined}
          toggleValue={isOn}
          onOption={t('common:global.on_caps', 'ON')}
          offOption={t('common:global.off_caps', 'OFF')}
          handleToggle={toggle}
        />
      </div>
      {isOn && (
        <>
          {hasOwnPrompt(section) && <PromptField section={section} />}
          <SectionTools section={section} groupId={groupId} />
        </>
      )}
    </section>
  )
}

/** The section's prompt for new posts. Saved when the field loses focus. */
function PromptField({ section: { _id, title, prompt } }: { section: Section }) {
  const { t } = useTranslation()
  const [updateCard] = useUpdateCardMutation()
  const [typed, setTyped] = useState<string>()
  const [save] = useAction(async (text: string) => {
    await updateCard({ variables: { cardID: _id, prompt: text, before: { prompt } } })
    // The user may have typed more in the meantime.
    setTyped((latest) => (latest === text ? undefined : latest))
  })
  function leave() {
    if (typed === prompt) setTyped(undefined)
    else if (typed?.trim()) save(typed)
  }
  return (
    <TextField
      data-kept
      name="prompt"
      autoComplete="off"
      aria-label={title ?? undefined}
      placeholder={`${t('common:imports.qvWeb.ui.components.card.updateCard.mediaCardUpdateForm.say_something', 'Say something')}...`}
      value={typed ?? prompt ?? ''}
      onChange={setTyped}
      onBlur={leave}
    />
  )
}

function SectionTools({ section, groupId }: TemplateSectionProps) {
  const { newModal } = useModal()
  const [isWriting, setIsWriting] = useState(false)
  const close = () => setIsWriting(false)
  const edit = () => newModal(({ close }) => <UpdateCardContainer card={asCard(section)} close={close} />, { widen: true }, FULL_SCREEN)
  return (
    <div className="template-section-tools">
      <Button variant="quiet" size="small" icon={<PreferencesIcon size={18} />} onClick={edit}>
        Settings
      </Button>
      <Button variant="secondary" size="small" icon={<PlusIcon size={18} />} onClick={() => setIsWriting(true)}>
        New {section.title}
      </Button>
      <Lightbox isMounted={isWriting} close={close}>
        <div className="template-section-posts">
          <Button variant="quiet" icon={<ArrowLeftIcon />} onClick={close}>
            Back
          </Button>
          <h2>{section.title}</h2>
          <NewPostBox chapter={section} checklistGroupId={groupId} />
          <ChapterFeed currentTerminalUrl={section.url} sortType={getDefaultFilter(section)} chapterSettings={section.library_settings} />
        </div>
      </Lightbox>
    </div>
  )
}
