import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { Toggle } from '../../../dsc/input/Toggle'
import { type EntryDraft, useEntryDraft } from '../../editing/useEntryDraft'
import { EditorPanel } from './EditorPanel'
import type { EventSettings } from './eventGroupDraft'

interface Switch {
  field: keyof EventSettings
  label: [key: string, english: string]
  explanation: string
  isForSuperAdmins?: boolean
}

const SWITCHES: Switch[] = [
  {
    field: 'groupChatroom',
    label: ['enable_event_chat', 'Enable Event Chat'],
    explanation: 'If enabled, new attendees will be automatically added to a group chatroom in their message threads.',
  },
  {
    field: 'adminChatroom',
    label: ['enable_host_chat', 'Enable Hosts-Only Chat'],
    explanation: 'If enabled, new hosts will be automatically added to an hosts-only chatroom in their message threads.',
  },
  {
    field: 'enableGroupNewsfeed',
    label: ['enable_event_newsfeed', 'Enable Event Newsfeed'],
    explanation: "Show the Event Newsfeed at the bottom of the event's page",
    isForSuperAdmins: true,
  },
  {
    field: 'recommendations',
    label: ['enable_matchmaker', 'Matchmaker'],
    explanation: 'Turning this on will activate a matchmaker service for this event group. Must have custom signup forms activated.',
    isForSuperAdmins: true,
  },
  {
    field: 'isTemplate',
    label: ['event_is_template', 'Event Is Template'],
    explanation:
      "Enabling allows you to select this event group as a template when creating new event groups. When used as a template, the channels, settings and template texts on this event group's shelf will be duplicated, but no posts.",
    isForSuperAdmins: true,
  },
  {
    field: 'canMembersSuggestEdits',
    label: ['enable_suggested_edits', 'Suggested Edits'],
    explanation: 'Allow members to submit suggestions for edits to content cards.',
  },
]

const REGISTRATION = [
  { field: 'registrationTitle', label: 'Registration Title' },
  { field: 'registrationActionText', label: 'Registration Action Text' },
  { field: 'registrationDescription', label: 'Registration Description', multiline: true },
] as const

interface EventGroupSettingsModalProps {
  entry: EntryDraft<EventSettings>
  save(settings: EventSettings): void
}

/** Settings that few events need. */
export function EventGroupSettingsModal({ entry, save }: EventGroupSettingsModalProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [state, setState] = useState(entry.draft.state)
  useEntryDraft(entry, state)
  const shown = SWITCHES.filter(({ isForSuperAdmins }) => !isForSuperAdmins || currentUser?.isUserSuperAdmin)
  return (
    <EditorPanel title={t('common:Advanced Settings', 'Advanced Settings')} canSave save={() => save(state)}>
      <p className="event-form-note">
        {t(
          'common:eventGroupForm.settings_description',
          'Set advanced settings for your event here. Note that after saving changes made to settings in this form, you will still have to publish for the changes to take effect.',
        )}
      </p>
      {shown.map(({ field, label: [key, english], explanation }) => (
        <label key={field} className="event-form-switch">
          <span>
            {t(`common:${key}`, english)}
            <small>{explanation}</small>
          </span>
          <Toggle
            aria-label={t(`common:${key}`, english)}
            value={Boolean(state[field])}
            onChange={(isOn) => setState({ ...state, [field]: isOn })}
          />
        </label>
      ))}
      <h4>{t('common:eventGroupForm.registration', 'Registration')}</h4>
      <p className="event-form-note">
        {t('common:eventGroupForm.registration_description', 'Set the text displayed to a user when they register to join an event group')}
      </p>
      {REGISTRATION.map(({ field, ...props }) => (
        <FilledTextField key={field} {...props} value={state[field]} onChange={(text) => setState({ ...state, [field]: text })} />
      ))}
    </EditorPanel>
  )
}
