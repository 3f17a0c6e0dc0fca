import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { type EntryDraft, useEntryDraft } from '../../editing/useEntryDraft'
import type { NewSpeaker } from '../speaker'
import { EditorNote, EditorPanel } from './EditorPanel'
import { EventLocationForm } from './EventLocationForm'
import { EventSpeakersWidget } from './EventSpeakersWidget'
import type { TimeDraft } from './eventDraft'
import { isSessionReady, isWithinEvent, isWithinHours, type SessionState } from './eventGroupDraft'
import { NameField } from './NameField'
import { SessionDateField } from './SessionDateField'
import { TimeFields } from './TimeFields'

/** Warns when a session is outside its event's days or hours. */
export function OutsideEventWarning({ session, eventTime }: { session: SessionState; eventTime: TimeDraft }) {
  const { t } = useTranslation()
  const isOnItsDays = isWithinEvent(session, eventTime)
  if (isOnItsDays && isWithinHours(session.time, eventTime)) return null
  return (
    <p role="alert" className="event-form-fault">
      {isOnItsDays
        ? t('common:eventGroupForm.session_outside_hours', "This session is outside the event's hours.")
        : t('common:eventGroupForm.session_outside', 'This session is not on a day of the event.')}
    </p>
  )
}

/** A session with a new speaker who hasn't been added yet. */
type EditedSession = SessionState & { newSpeaker?: NewSpeaker }

interface SessionEditorProps {
  entry: EntryDraft<EditedSession>
  /** The session must be within these days. */
  eventTime: TimeDraft
  save(session: SessionState): void
}

export function SessionEditor({ entry, eventTime, save }: SessionEditorProps) {
  const { t } = useTranslation()
  const [state, setState] = useState(entry.draft.state)
  useEntryDraft(entry, state)
  const change = (changes: Partial<EditedSession>) => setState((current) => ({ ...current, ...changes }))
  const { newSpeaker, ...session } = state
  const [isSpeakerForgotten, setIsSpeakerForgotten] = useState(false)
  const title = entry.draft.first.title ? t('common:edit_session', 'Edit Session') : t('common:new_session', 'New Session')
  return (
    <EditorPanel
      title={title}
      canSave={isSessionReady(state, eventTime) && !newSpeaker}
      save={() => save(session)}
      showProblems={newSpeaker && (() => setIsSpeakerForgotten(true))}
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
      <TimeFields state={state.time} onChange={(time) => change({ time })}>
        <SessionDateField
          value={state.time.days}
          onChange={(days) => change({ time: { ...state.time, days } })}
          min={eventTime.days.startDay}
          max={eventTime.days.endDay}
        />
      </TimeFields>
      <OutsideEventWarning session={state} eventTime={eventTime} />
      <EventLocationForm
        state={state.place}
        onChange={(place) => change({ place })}
        customTitle={t('common:eventGroupForm.itinerary_location_prompt', 'Where will this session take place?*')}
      />
      <EventSpeakersWidget
        speakers={state.speakers}
        onChange={(speakers) => change({ speakers })}
        newSpeaker={newSpeaker}
        changeNewSpeaker={(newSpeaker) => change({ newSpeaker })}
      />
      {newSpeaker && isSpeakerForgotten && (
        <p role="alert" className="event-form-fault">
          {t(
            'common:eventGroupForm.speaker_not_added',
            "The new speaker hasn't been added yet. Press “Add User” first, or “Cancel” next to it.",
          )}
        </p>
      )}
    </EditorPanel>
  )
}
