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

/** Texts of the group screens: `text('members', ['Members', 'Attendees'])`. */
export function useGroupText(group: Pick<Group, 'subtype'> | null | undefined): GroupText {
  const { t } = useTranslation()
  return groupText(t, isEventGroup(group))
}
