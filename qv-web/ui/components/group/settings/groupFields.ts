import { type GroupSettingsInput, type UpdateGroupInput, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupToEditQuery } from 'qv-core/graphql/user/generated/queries'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import { isEventGroup } from '../group'

export type EditedGroup = NonNullable<GroupToEditQuery['groupById']>

type Settings = Omit<GroupSettingsInput, 'memberStyle' | 'formSpecUrl' | 'customSignupFields'>

/** What the editor shows and changes of a group, each member by its path in an update. */
export type GroupFields = Pick<
  UpdateGroupInput,
  'name' | 'summary' | 'picture' | 'coverPhoto' | 'country' | 'isTemplate' | 'whitelabelVerbage'
> & { [Name in keyof Settings as `settings.${Name}`]: Settings[Name] }

/** Of what a group says about itself, and to newcomers. */
export const MAX_TEXT_LENGTH = 400

const IN_SETTINGS = 'settings.'

function withoutTypename<Entry extends object>(entry: Entry): Entry {
  const { __typename: _, ...rest } = entry as Entry & { __typename?: string }
  return rest as Entry
}

/** The settings that are shown and changed as they are stored. A new one is missed here by the compiler. */
const SETTINGS: Record<Exclude<keyof Settings, 'dashboards' | 'tocSettings'>, true> = {
  protectionLevel: true,
  shortCode: true,
  approvalRequired: true,
  registrationTitle: true,
  registrationDescription: true,
  registrationActionText: true,
  recommendations: true,
  subscriptions: true,
  enableGroupNewsfeed: true,
  canMembersSuggestEdits: true,
  groupChatroom: true,
  adminChatroom: true,
}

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
  ...Object.fromEntries(Object.keys(SETTINGS).map((name) => [IN_SETTINGS + name, settings?.[name as keyof typeof SETTINGS]])),
})

/** A bought membership would be worth nothing in a group that everybody can see. */
export function mustStayPrivate({ subtype, doesSellMembership, paymentSettings }: EditedGroup) {
  const { charges_enabled, details_submitted, payouts_enabled } = paymentSettings?.stripeAccount ?? {}
  return Boolean(!isEventGroup({ subtype }) && doesSellMembership && charges_enabled && details_submitted && payouts_enabled)
}

const withoutEmpty = (fields: Partial<GroupFields>): Partial<GroupFields> =>
  Object.fromEntries(Object.entries(fields).map(([path, value]) => [path, value === '' ? null : value]))

/** An emptied text is the same as none. */
export const getChangedFields = (before: Partial<GroupFields>, after: Partial<GroupFields>) =>
  changesSince(withoutEmpty(before), withoutEmpty(after))

function toGroupInput(_id: string, fields: Partial<GroupFields>): UpdateGroupInput {
  const entries = Object.entries(fields)
  const settings = entries.filter(([path]) => path.startsWith(IN_SETTINGS)).map(([path, value]) => [path.slice(IN_SETTINGS.length), value])
  return {
    _id,
    ...Object.fromEntries(entries.filter(([path]) => !path.startsWith(IN_SETTINGS))),
    ...(settings.length > 0 && { settings: Object.fromEntries(settings) }),
  }
}

/** What the server is told: only what was changed, and what that was before, so that everything else stays as others have it. */
export function getGroupUpdate(group: EditedGroup, before: Partial<GroupFields>, after: Partial<GroupFields>) {
  const sent = getChangedFields(before, after)
  const { 'settings.protectionLevel': level } = { ...groupToUpdateInput(group), ...sent }
  if (level === ViewPermission.Public && mustStayPrivate(group))
    // Whoever pays needn't ask as well.
    Object.assign(sent, { 'settings.protectionLevel': ViewPermission.Private, 'settings.approvalRequired': false })
  return { input: toGroupInput(group._id, sent), before: toGroupInput(group._id, before) }
}
