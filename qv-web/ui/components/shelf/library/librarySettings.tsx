import { MembershipStyle, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { EditField } from '../../editing/EditFields'
import { SwitchInput } from '../../editing/inputs'
import { AutoSubscriptionsInput, HomeFeedInput, OneChoiceInput, SidebarLinksInput } from './settingsInputs'

const lines = (...text: string[]) => text.join('\n')

/** What most libraries decide once. */
export const LIBRARY_SETTINGS: EditField[] = [
  {
    title: () => 'Visibility',
    rights: ['protectionLevel'],
    input: (
      <OneChoiceInput
        member="protectionLevel"
        choices={[
          { value: ViewPermission.Public, text: 'Public' },
          { value: ViewPermission.Private, text: 'Private' },
          { value: ViewPermission.Secret, text: 'Secret' },
        ]}
      />
    ),
  },
  {
    title: () => 'User Connections',
    subtitle: () =>
      lines(
        'Select how your users connect with each other.',
        '__Followers:__ Users are connected by subscribing to other users.',
        '__Friends:__ Users are connected by approving friend requests.',
        '__Networked:__ All users are automatically connected with each other.',
      ),
    rights: ['memberStyle'],
    input: (
      <OneChoiceInput
        member="memberStyle"
        usual={MembershipStyle.Follow}
        choices={[
          { value: MembershipStyle.Follow, text: 'Followers' },
          { value: MembershipStyle.Friends, text: 'Friends' },
          { value: MembershipStyle.Grouped, text: 'Networked' },
        ]}
      />
    ),
  },
  {
    title: () => 'Default Home Feed',
    subtitle: () => "Choose a content feed that will be pinned to the the top of everyone's homepage.",
    rights: ['dashboardContentItems'],
    input: <HomeFeedInput />,
  },
]

/** Who may change one of these finds the advanced settings. */
export const ADVANCED_RIGHTS = ['sidebarMenu', 'dashboardContentItems', 'initialSubscriptions']

interface Role {
  name?: string | null
  url?: string | null
  color?: string | null
}

/** Each role can have a home feed of its own. */
export const advancedSettings = (roles: readonly Role[]): EditField[] => [
  {
    title: () => 'Custom Sidebar Links',
    subtitle: () => 'Add main navigation links to important library content.',
    rights: ['sidebarMenu'],
    input: <SidebarLinksInput />,
  },
  ...roles.map(
    ({ name, url, color }): EditField => ({
      title: () => `${name} Home Feed`,
      subtitle: () => `Choose a content feed that will be pinned to the the top of ${name}'s homepage.`,
      rights: ['dashboardContentItems'],
      input: <HomeFeedInput roleUrl={url ?? undefined} color={color ?? undefined} />,
    }),
  ),
  {
    title: () => 'Auto Subscriptions',
    subtitle: () => 'Select feeds of content that your members will be subscribed to by default after signup.',
    rights: ['initialSubscriptions'],
    input: <AutoSubscriptionsInput />,
  },
  {
    title: () => 'Matchmaker',
    subtitle: () => 'Turning this on will activate a matchmaker service for this library. Must have custom signup forms activated.',
    rights: ['recommendations'],
    isShort: true,
    input: <SwitchInput member="recommendations" />,
  },
]
