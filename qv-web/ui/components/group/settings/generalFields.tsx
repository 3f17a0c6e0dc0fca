import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { ReactNode } from 'react'
import { isDraftGroup } from '../group'
import { DashboardSetting, SubscriptionsSetting } from './ChosenCards'
import { GroupShortCodeInput } from './GroupShortCodeInput'
import { LONGEST_TEXT } from './groupFields'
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

/** Something that the editor asks for. */
export interface GeneralField {
  title: Text | string
  subtitle?: Text | string
  /** It is asked of who may change one of these. */
  members: readonly string[]
  isOffered?(form: GroupForm): boolean
  /** A small input stands beside the words. */
  isShort?: boolean
  input: ReactNode
}

const about: GeneralField[] = [
  { title: NAME, members: ['name'], input: <NameSetting /> },
  {
    title: (text) => text('group_summary.title', ['About the group', 'About the event']),
    members: ['summary'],
    input: (
      <TextSetting
        path="summary"
        placeholder={(text) => text('group_summary.placeholder', 'What is it about, and for whom')}
        maxLength={LONGEST_TEXT}
      />
    ),
  },
  {
    title: (text) => text('profile_and_cover', 'Picture and cover'),
    members: ['picture', 'coverPhoto'],
    input: <PicturesSetting />,
  },
  { title: (text) => text('country_title', 'Country'), members: ['country'], input: <CountrySetting /> },
  {
    title: (text) => text('group_template.title', 'Template'),
    subtitle: (text) =>
      text('group_template.subtitle', 'New groups can begin with its channels, settings and template texts, but none of its posts.'),
    members: ['isTemplate'],
    isShort: true,
    input: <SwitchSetting path="isTemplate" />,
  },
]

const together: GeneralField[] = [
  {
    title: (text) => text('enable_group_newsfeed.title', 'Newsfeed'),
    subtitle: (text) => text('enable_group_newsfeed.subtitle', 'The page shows what is new in all channels.'),
    members: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.enableGroupNewsfeed" isUsual />,
  },
  {
    title: (text) => text('group_chatroom.title', ['Group chat', 'Event chat']),
    subtitle: (text) => text('group_chatroom.subtitle', 'Everybody who joins is added to one chat.'),
    members: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.groupChatroom" />,
  },
  {
    title: (text) => text('admin_chatroom.title', 'Chat of the administrators'),
    subtitle: (text) => text('admin_chatroom.subtitle', 'Everybody who becomes an administrator is added to it.'),
    members: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.adminChatroom" />,
  },
  {
    title: 'Allow Suggestions',
    subtitle: 'Allow members to submit suggestions for edits to content cards.',
    members: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.canMembersSuggestEdits" />,
  },
]

const wayIn: GeneralField[] = [
  {
    title: (text) => text('visibility.title', 'Visibility'),
    subtitle: (text) =>
      text('visibility.subtitle', [
        'Everybody can see a public group. A private one can be found, but only members can look inside. A secret one appears in no list: anyone with its link sees its name, and only members can look inside.',
        'Everybody can see a public event. A private one can be found, but only guests can look inside. A secret one appears in no list: anyone with its link sees its name, and only guests can look inside.',
      ]),
    members: ['settings'],
    input: <VisibilitySetting />,
  },
  {
    title: (text) => text('approval_required.title', 'Approval'),
    subtitle: (text) =>
      text('approval_required.subtitle', [
        'Administrators decide about everybody who would like to join. Whoever has the join code comes in at once.',
        'Hosts decide about everybody who would like to come.',
      ]),
    members: ['settings'],
    isOffered: ({ getCurrentFieldValue }) => getCurrentFieldValue('settings.protectionLevel') === ViewPermission.Private,
    isShort: true,
    input: <SwitchSetting path="settings.approvalRequired" />,
  },
  {
    title: (text) => text('signup_code.title', 'Join code'),
    subtitle: (text) => text('signup_code.subtitle', 'People can join with it. It can be set only once.'),
    members: ['settings'],
    isOffered: ({ group }) => !isDraftGroup(group),
    input: <GroupShortCodeInput />,
  },
  {
    title: (text) => text('registrationTitle.title', 'Heading for newcomers'),
    members: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationTitle"
        placeholder={(text) => text('registrationTitle.placeholder', 'Good to have you here')}
        maxLength={LONGEST_TEXT}
      />
    ),
  },
  {
    title: (text) => text('registrationDescription.title', 'Text for newcomers'),
    members: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationDescription"
        placeholder={(text) => text('registrationDescription.placeholder', 'What they should know before they join')}
        maxLength={LONGEST_TEXT}
      />
    ),
  },
  {
    title: (text) => text('registrationActionText.title', 'Button for newcomers'),
    members: ['settings'],
    input: (
      <TextSetting
        path="settings.registrationActionText"
        placeholder={(text) => text('registrationActionText.placeholder', 'Join')}
        maxLength={LONGEST_TEXT}
      />
    ),
  },
]

const contents: GeneralField[] = [
  {
    title: (text) => text('group_dashboard.title', 'Dashboard'),
    subtitle: (text) => text('group_dashboard.subtitle', 'The page begins with the posts of this place.'),
    members: ['settings'],
    input: <DashboardSetting />,
  },
  {
    title: 'Matchmaker',
    subtitle: 'Turning this on will activate a matchmaker service for this group. Must have custom signup forms activated.',
    members: ['settings'],
    isShort: true,
    input: <SwitchSetting path="settings.recommendations" />,
  },
  {
    title: 'Resource Library Alternate Name',
    members: ['whitelabelVerbage'],
    isOffered: ({ canChange }) => canChange('settings'),
    input: <LibraryNameSetting />,
  },
  {
    title: (text) => text('group_subscriptions.title', 'Library'),
    subtitle: (text) => text('group_subscriptions.subtitle', 'What the page offers to read, in the order of the numbers.'),
    members: ['settings'],
    input: <SubscriptionsSetting />,
  },
]

/** What belongs together, on one sheet each. */
export const GENERAL_SHEETS = { about, together, wayIn, contents }
