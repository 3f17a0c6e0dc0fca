import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { ReactNode } from 'react'
import { isDraftGroup } from '../group'
import { explainVisibility } from '../groupText'
import { DashboardSetting, SubscriptionsSetting } from './ChosenCards'
import { GroupShortCodeInput } from './GroupShortCodeInput'
import { MAX_TEXT_LENGTH } from './groupFields'
import {
  CountrySetting,
  LibraryNameSetting,
  NAME,
  NameSetting,
  PicturesSetting,
  SwitchSetting,
  type Text,
  TextSetting,
  VisibilitySetting,
} from './settingInputs'
import type { GroupForm } from './useGroupForm'

export interface GeneralField {
  title: Text | string
  subtitle?: Text | string
  /** The group's fields that the setting edits. It is shown to users who may change at least one of them. */
  fields: readonly string[]
  isAvailable?(form: GroupForm): boolean
  /** For small inputs: shown beside the text instead of below it. */
  isShort?: boolean
  input: ReactNode
}

const about: GeneralField[] = [
  { title: NAME, fields: ['name'], input: <NameSetting /> },
  {
    title: (text) => text('group_summary.title', ['About the group', 'About the event']),
    fields: ['summary'],
    input: (
      <TextSetting
        path="summary"
        placeholder={(text) => text('group_summary.placeholder', 'What it is about and who it is for')}
        maxLength={MAX_TEXT_LENGTH}
      />
    ),
  },
  {
    title: (text) => text('profile_and_cover', 'Picture and cover'),
    fields: ['picture', 'coverPhoto'],
    input: <PicturesSetting />,
  },
  { title: (text) => text('country_title', 'Country'), fields: ['country'], input: <CountrySetting /> },
  {
    title: (text) => text('group_template.title', 'Template'),
    subtitle: (text) =>
      text('group_template.subtitle', 'New groups can start with its channels, settings and template texts, but without its posts.'),
    fields: ['isTemplate'],
    isShort: true,
    input: <SwitchSetting path="isTemplate" />,
  },
]

const community: GeneralField[] = [
  {
    title: (text) => text('enable_group_newsfeed.title', 'Newsfeed'),
    subtitle: (text) => text('enable_group_newsfeed.subtitle', 'The page shows what is new in all channels.'),
    fields: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.enableGroupNewsfeed" defaultValue />,
  },
  {
    title: (text) => text('group_chatroom.title', ['Group chat', 'Event chat']),
    subtitle: (text) => text('group_chatroom.subtitle', 'Everyone who joins is added to a shared chat.'),
    fields: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.groupChatroom" />,
  },
  {
    title: (text) => text('admin_chatroom.title', "Administrators' chat"),
    subtitle: (text) => text('admin_chatroom.subtitle', 'Everyone who becomes an administrator is added to it.'),
    fields: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.adminChatroom" />,
  },
  {
    title: 'Allow Suggestions',
    subtitle: 'Allow members to submit suggestions for edits to content cards.',
    fields: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.canMembersSuggestEdits" />,
  },
]

const joining: GeneralField[] = [
  {
    title: (text) => text('visibility.title', 'Visibility'),
    subtitle: explainVisibility,
    fields: ['settings'],
    input: <VisibilitySetting />,
  },
  {
    title: (text) => text('approval_required.title', 'Approval'),
    subtitle: (text) =>
      text('approval_required.subtitle', [
        'Administrators approve everyone who would like to join. The join code lets people in straight away, until somebody who knows it is removed.',
        'Hosts approve everyone who would like to come.',
      ]),
    fields: ['settings'],
    isAvailable: ({ getCurrentFieldValue }) => getCurrentFieldValue('settings.protectionLevel') === ViewPermission.Private,
    isShort: true,
    input: <SwitchSetting path="settings.approvalRequired" />,
  },
  {
    title: (text) => text('signup_code.title', 'Join code'),
    subtitle: (text) =>
      text(
        'signup_code.subtitle',
        'Everybody with this code can join, so it should be hard to guess. Change it if it has got into the wrong hands.',
      ),
    fields: ['settings'],
    isAvailable: ({ group }) => !isDraftGroup(group) || Boolean(group.settings?.shortCode),
    input: <GroupShortCodeInput />,
  },
  {
    title: (text) => text('registrationTitle.title', 'Heading for newcomers'),
    fields: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationTitle"
        placeholder={(text) => text('registrationTitle.placeholder', 'Good to have you here')}
        maxLength={MAX_TEXT_LENGTH}
      />
    ),
  },
  {
    title: (text) => text('registrationDescription.title', 'Text for newcomers'),
    fields: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationDescription"
        placeholder={(text) => text('registrationDescription.placeholder', 'What they should know before they join')}
        maxLength={MAX_TEXT_LENGTH}
      />
    ),
  },
  {
    title: (text) => text('registrationActionText.title', 'Button for newcomers'),
    fields: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationActionText"
        placeholder={(text) => text('registrationActionText.placeholder', 'Join')}
        maxLength={MAX_TEXT_LENGTH}
      />
    ),
  },
]

const content: GeneralField[] = [
  {
    title: (text) => text('group_dashboard.title', 'Dashboard'),
    subtitle: (text) => text('group_dashboard.subtitle', 'The page starts with the posts from here.'),
    fields: ['settings'],
    input: <DashboardSetting />,
  },
  {
    title: 'Matchmaker',
    subtitle: 'Turning this on will activate a matchmaker service for this group. Must have custom signup forms activated.',
    fields: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.recommendations" />,
  },
  {
    title: 'Resource Library Alternate Name',
    fields: ['whitelabelVerbage'],
    isAvailable: ({ canChange }) => canChange('settings'),
    input: <LibraryNameSetting />,
  },
  {
    title: (text) => text('group_subscriptions.title', 'Library'),
    subtitle: (text) => text('group_subscriptions.subtitle', 'Suggested reading on the page, in the order of the numbers.'),
    fields: ['settings'],
    input: <SubscriptionsSetting />,
  },
]

/** The settings by section. Each section is a sheet of the form. */
export const GENERAL_SHEETS = { about, community, joining, content }
