import { equal } from '@wry/equality'
import { type GroupSettingsInput, type UpdateGroupInput, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupToEditQuery } from 'qv-core/graphql/user/generated/queries'
import { isEventGroup } from '../group'

export type EditedGroup = NonNullable<GroupToEditQuery['groupById']>

type Settings = Omit<GroupSettingsInput, 'memberStyle' | 'formSpecUrl' | 'customSignupFields'>

/** What the editor shows and changes of a group, each member by its path in an update. */
export type GroupFields = Pick<
  UpdateGroupInput,
  'name' | 'summary' | 'picture' | 'coverPhoto' | 'country' | 'isTemplate' | 'whitelabelVerbage'
> & { [Name in keyof Settings as `settings.${Name}`]: Settings[Name] }

/** Of what a group says about itself, and to newcomers. */
export const LONGEST_TEXT = 400

const IN_SETTINGS = 'settings.'

function withoutTypename<Entry extends object>(entry: Entry): Entry {
  const { __typename: _, ...rest } = entry as Entry & { __typename?: string }
  return rest as Entry
}

const SETTINGS = [
  'protectionLevel',
  'shortCode',
  'approvalRequired',
  'registrationTitle',
  'registrationDescription',
  'registrationActionText',
  'recommendations',
  'subscriptions',
  'enableGroupNewsfeed',
  'canMembersSuggestEdits',
  'groupChatroom',
  'adminChatroom',
] as const

/** The order in which the group lists what it follows; until somebody has given one, as it came. */
const getRankOrder = (settings: EditedGroup['settings']) =>
  settings?.tocSettings?.rankOrder?.map(withoutTypename) ?? (settings?.subscriptions ?? []).map((key, index) => ({ key, value: index + 1 }))

export const groupToUpdateInput = ({ profile, isTemplate, whitelabelVerbage, settings }: EditedGroup): GroupFields => ({
  name: profile?.full_name,
  summary: profile?.short_bio,
  picture: profile?.picture,
  coverPhoto: profile?.coverPhoto,
  country: profile?.country,
  isTemplate,
  whitelabelVerbage: whitelabelVerbage?.map(withoutTypename),
  'settings.dashboards': settings?.dashboards?.map(withoutTypename),
  'settings.tocSettings': { rankOrder: getRankOrder(settings) },
  ...Object.fromEntries(SETTINGS.map((name) => [IN_SETTINGS + name, settings?.[name]])),
})

/** A bought membership would be worth nothing in a group that everybody can see. */
export function mustStayPrivate({ subtype, doesSellMembership, paymentSettings }: EditedGroup) {
  const { charges_enabled, details_submitted, payouts_enabled } = paymentSettings?.stripeAccount ?? {}
  return Boolean(!isEventGroup({ subtype }) && doesSellMembership && charges_enabled && details_submitted && payouts_enabled)
}

/** An emptied text is the same as none. */
const orNull = (value: unknown) => (value === '' ? null : (value ?? null))

/** What differs from the group as it is now. */
export function getRealChanges(group: EditedGroup, changes: Partial<GroupFields>): Partial<GroupFields> {
  const present = groupToUpdateInput(group)
  const differs = ([path, value]: [string, unknown]) => !equal(orNull(value), orNull(present[path as keyof GroupFields]))
  return Object.fromEntries(Object.entries(changes).filter(differs))
}

/** What the server is told: only what was changed, so that everything else stays as others have it. */
export function getGroupUpdate(group: EditedGroup, changes: Partial<GroupFields>): UpdateGroupInput {
  const wanted = { ...groupToUpdateInput(group), ...changes }
  const sent = { ...changes }
  if (wanted['settings.protectionLevel'] === ViewPermission.Public) {
    if (mustStayPrivate(group)) sent['settings.protectionLevel'] = ViewPermission.Private
    if (wanted['settings.approvalRequired']) sent['settings.approvalRequired'] = false
  }
  const entries = Object.entries(sent)
  const settings = entries.filter(([path]) => path.startsWith(IN_SETTINGS)).map(([path, value]) => [path.slice(IN_SETTINGS.length), value])
  return {
    _id: group._id,
    ...Object.fromEntries(entries.filter(([path]) => !path.startsWith(IN_SETTINGS))),
    ...(settings.length > 0 && { settings: Object.fromEntries(settings) }),
  }
}
