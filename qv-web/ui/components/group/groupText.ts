import type { TFunction } from 'i18next'
import { useTranslation } from 'react-i18next'
import { type Group, isEventGroup } from './group'

/** One text for all groups, or separate ones for groups and events. */
type English = string | readonly [group: string, event: string]

export type GroupText = (key: string, english: English, values?: Record<string, unknown>) => string

const createGroupText =
  (groupKeys: string, eventKeys: string) =>
  (t: TFunction, isEvent: boolean): GroupText =>
  (key, english, values) =>
    t(`common:imports.qvWeb.ui.components.group.${isEvent ? eventKeys : groupKeys}.${key}`, {
      defaultValue: typeof english === 'string' ? english : english[Number(isEvent)],
      ...values,
    })

export const groupText = createGroupText('groupDashboard', 'eventDashboard')
/** Texts of the group editor. */
export const settingsText = createGroupText('updateGroupForm', 'updateEventForm')

/** What "Public", "Private" and "Secret" mean. */
export const explainVisibility = (text: GroupText) =>
  text('visibility.subtitle', [
    "Everyone can see a public group. A private group can be found, but only members can look inside. A secret group isn't listed anywhere: anyone with its link can see its name, but only members can look inside.",
    "Everyone can see a public event. A private event can be found, but only guests can look inside. A secret event isn't listed anywhere: anyone with its link can see its name, but only guests can look inside.",
  ])

/** Texts of the group screens: `text('members', ['Members', 'Attendees'])`. */
export function useGroupText(group: Pick<Group, 'subtype'> | null | undefined): GroupText {
  const { t } = useTranslation()
  return groupText(t, isEventGroup(group))
}
