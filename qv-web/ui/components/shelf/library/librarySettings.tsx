import type { EditField } from '../../editing/EditFields'
import { SwitchInput } from '../../editing/inputs'
import { AutoSubscriptionsInput, HomeFeedInput, LibraryVisibilityInput, SidebarLinksInput } from './settingsInputs'

/** Basic settings, which are usually chosen once. */
export const LIBRARY_SETTINGS: EditField[] = [
  {
    title: () => 'Visibility',
    permissions: ['protectionLevel'],
    input: <LibraryVisibilityInput />,
  },
  {
    title: () => 'Default Home Feed',
    subtitle: () => "Choose a content feed that will be pinned to the the top of everyone's homepage.",
    permissions: ['dashboardContentItems'],
    input: <HomeFeedInput />,
  },
]

/** Users who may change one of these see the advanced settings. */
export const ADVANCED_PERMISSIONS = ['sidebarMenu', 'dashboardContentItems', 'initialSubscriptions']

interface Role {
  name?: string | null
  url?: string | null
  color?: string | null
}

/** Each role can have its own home feed. */
export const advancedSettings = (roles: readonly Role[]): EditField[] => [
  {
    title: () => 'Custom Sidebar Links',
    subtitle: () => 'Add main navigation links to important library content.',
    permissions: ['sidebarMenu'],
    input: <SidebarLinksInput />,
  },
  ...roles.map(
    ({ name, url, color }): EditField => ({
      title: () => `${name} Home Feed`,
      subtitle: () => `Choose a content feed that will be pinned to the the top of ${name}'s homepage.`,
      permissions: ['dashboardContentItems'],
      input: <HomeFeedInput roleUrl={url ?? undefined} color={color ?? undefined} />,
    }),
  ),
  {
    title: () => 'Auto Subscriptions',
    subtitle: () => 'Select feeds of content that your members will be subscribed to by default after signup.',
    permissions: ['initialSubscriptions'],
    input: <AutoSubscriptionsInput />,
  },
  {
    title: () => 'Matchmaker',
    subtitle: () => 'Turning this on will activate a matchmaker service for this library. Must have custom signup forms activated.',
    permissions: ['recommendations'],
    isShort: true,
    input: <SwitchInput field="recommendations" />,
  },
]
