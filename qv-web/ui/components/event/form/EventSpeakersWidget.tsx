import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { PlusIcon, TrashIcon } from '../../../dsc/icons'
import { SearchOverlayInput } from '../../../dsc/input/SearchOverlayInput'
import { Row } from '../../../dsc/list/Row'
import { useSearchNetwork } from '../../social/useSearchNetwork'
import { type NewSpeaker, type Speaker, userToSpeaker } from '../speaker'
import { CreateSpeakerForm } from './CreateSpeakerForm'

interface EventSpeakersWidgetProps {
  speakers: Speaker[]
  onChange(speakers: Speaker[]): void
  newSpeaker?: NewSpeaker
  changeNewSpeaker(speaker?: NewSpeaker): void
}

/** The speakers of a session: existing users, or new ones, for whom an account is created. */
export function EventSpeakersWidget({ speakers, onChange, newSpeaker, changeNewSpeaker }: EventSpeakersWidgetProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.events.speakers' })
  const [text, searchedText, setText] = useDebouncedState('')
  const [isCreating, setIsCreating] = useState(newSpeaker !== undefined)
  const { foundUsers, searchNetworkLoading } = useSearchNetwork(searchedText.trim())
  const found = searchedText.trim() ? (foundUsers ?? []).filter(({ _id }) => speakers.every((speaker) => speaker._id !== _id)) : []
  const add = (speaker: Speaker) => onChange([...speakers, speaker])

  return (
    <section className="event-speakers">
      <h4>{t('title', 'Speakers')}</h4>
      <p className="event-form-note">{t('question', 'Who will be presenting in this session?')}</p>
      {speakers.map((speaker) => (
        <SlimSpeakerInfo key={speaker._id} speaker={speaker}>
          <IconButton
            label={`${t('remove', 'Remove')} ${speaker.name}`}
            onClick={() => onChange(speakers.filter(({ _id }) => _id !== speaker._id))}
          >
            <TrashIcon />
          </IconButton>
        </SlimSpeakerInfo>
      ))}
      {isCreating ? (
        <CreateSpeakerForm
          draft={newSpeaker}
          onDraftChange={changeNewSpeaker}
          afterSubmit={add}
          handleCancel={() => setIsCreating(false)}
        />
      ) : (
        <>
          <SearchOverlayInput
            value={text}
            onChange={setText}
            placeholder={t('search', 'Search user by name...')}
            isSearching={searchNetworkLoading}
          />
          {found.map(userToSpeaker).map((speaker) => (
            <SlimSpeakerInfo key={speaker._id} speaker={speaker}>
              <IconButton label={`${t('add', 'Add')} ${speaker.name}`} onClick={() => add(speaker)}>
                <PlusIcon />
              </IconButton>
            </SlimSpeakerInfo>
          ))}
          {searchedText.trim() && !searchNetworkLoading && foundUsers?.length === 0 && <strong>{t('nobody', 'No users found!')}</strong>}
          <Button variant="quiet" icon={<PlusIcon size={18} />} onClick={() => setIsCreating(true)}>
            {t('create', 'Create New Speaker')}
          </Button>
        </>
      )}
    </section>
  )
}

const SlimSpeakerInfo = ({ speaker, children }: { speaker: Speaker; children: React.ReactNode }) => (
  <Row className="event-form-row" avatar={{ name: speaker.name, picture: speaker.profileThumb.image }} end={children}>
    <strong dir="auto">{speaker.name}</strong>
    <p dir="auto">{speaker.bio}</p>
  </Row>
)
