import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { isChild, isEphemeralUser } from './userKinds'

// Features that a guardian can allow their children, and the checks for them.

export const ChildFeatureSet = {
  SharePhotos: 'feature_sfl_share_photos',
  Notifications: 'feature_sfl_receive_notifications',
  DisplayName: 'feature_sfl_edit_name',
  VerifiableCredentials: 'feature_sfl_receive_vc',
  Cookies: 'feature_sfl_cookies',
} as const
export type ChildFeatureSet = (typeof ChildFeatureSet)[keyof typeof ChildFeatureSet]

/** What the guardian reads about each permission. */
export const CHILD_FEATURE_SETS: Record<ChildFeatureSet, { title: string; description: string }> = {
  feature_sfl_share_photos: {
    title: 'Share Photos',
    description:
      'Give your child permission to share photos across our SFL experiences. Photos containing identifiable people or PII is filtered out before moderation so that they cannot be uploaded.',
  },
  feature_sfl_receive_notifications: {
    title: 'Notifications',
    description:
      'Allow your child to receive notifications about new content or activities happening within a SFL experience, as well as notifications about updates or improvements to a SFL experience.',
  },
  feature_sfl_edit_name: {
    title: 'Display Names',
    description:
      'Allow your child to create and edit their own custom ID (moderated by SFL), which is visible to other users in a SFL experience.',
  },
  feature_sfl_receive_vc: {
    title: 'Verifiable Credentials',
    description:
      'Allow your child to create a decentralized identity (DID) and receive verifiable credentials to represent their soft skills (creativity, leadership, etc.) using experimental technologies.',
  },
  feature_sfl_cookies: { title: 'Cookies', description: 'Allow / disallow any optional cookies' },
}

/** Settings on the guardian's own account. */
export const GuardianFeatureSet = { AllowChildrenAccountSwitching: 'feature_sfl_allow_siblings_to_switch_accounts' } as const

/** The panels that the hero switcher can open. */
export const GuardianTab = { GuardianSettings: 'guardian_settings', ChildPermissions: 'child_permissions' } as const
export type GuardianTab = (typeof GuardianTab)[keyof typeof GuardianTab]

type Person = { type?: UserType | null; featureSets?: readonly string[] | null } | null | undefined

/** Whether the user has the feature. Only children need permission for it. */
export const childAllowed = (user: Person, feature: ChildFeatureSet): boolean =>
  !isChild(user) || Boolean(user?.featureSets?.includes(feature))

export const canSharePhotos = (user: Person) => !isEphemeralUser(user) && childAllowed(user, ChildFeatureSet.SharePhotos)

export const canEditDisplayName = (user: Person) => !isEphemeralUser(user) && childAllowed(user, ChildFeatureSet.DisplayName)
