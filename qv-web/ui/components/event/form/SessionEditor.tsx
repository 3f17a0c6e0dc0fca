import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { DayRange } from '../../../dsc/input/DateRangeField'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { EditorNote, EditorPanel } from './EditorPanel'
import { EventLocationForm } from './EventLocationForm'
import { EventSpeakersWidget } from './EventSpeakersWidget'
import { isSessionReady, type SessionState } from './eventGroupDraft'
import { NameField } from './NameField'
import { TimeFields } from './TimeFields'

interface SessionEditorProps {
  initialState: SessionState
  /** Between these a session lies. */
  eventDays: DayRange
  save(session: SessionState): void
}

/** One session: what, when, where and by whom. */
export function SessionEditor({ initialState, eventDays, save }: SessionEditorProps) {
  const { t } = useTranslation()
  const [state, setState] = useState(initialState)
  const change = (changes: Partial<SessionState>) => setState((present) => ({ ...present, ...changes }))
  const [newSpeaker, setNewSpeaker] = useState<'begun' | 'forgotten'>()
  const title = initialState.title ? t('common:edit_session', 'Edit Session') : t('common:new_session', 'New Session')
  return (
    <EditorPanel
      title={title}
      canSave={isSessionReady(state) && !newSpeaker}
      save={() => save(state)}
      explain={newSpeaker && (() => setNewSpeaker('forgotten'))}
    >
      <EditorNote />
      <NameField
        label={t('common:eventGroupForm.session_name', 'Session Name')}
        value={state.title}
        onChange={(title) => change({ title })}
      />
      <FilledTextField
        label={t('common:description', 'Description')}
        multiline
        maxLength={240}
        value={state.description}
        onChange={(description) => change({ description })}
      />
      <TimeFields state={state.time} onChange={(time) => change({ time })} min={eventDays.startDay} max={eventDays.endDay} />
      <EventLocationForm
        state={state.place}
        onChange={(place) => change({ place })}
        customTitle={t('common:eventGroupForm.itinerary_location_prompt', 'Where will this session take place?*')}
      />
      <EventSpeakersWidget
        speakers={state.speakers}
        onChange={(speakers) => change({ speakers })}
        tellBegun={(isBegun) => setNewSpeaker(isBegun ? 'begun' : undefined)}
      />
      {newSpeaker === 'forgotten' && (
        <p role="alert" className="event-form-fault">
          {t('common:eventGroupForm.speaker_not_added', 'The new speaker is not added yet. Press “Add User” first, or “Cancel” beside it.')}
        </p>
      )}
    </EditorPanel>
  )
}
