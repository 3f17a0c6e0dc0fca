import { type GroupSettingsInput, type UpdateGroupInput, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupToEditQuery } from 'qv-core/graphql/user/generated/queries'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import { withoutTypename } from 'qv-core/utilities/objects'
import { isMerchantReady } from '../../event/sellsTickets'
import { isEventGroup } from '../group'

export type EditedGroup = NonNullable<GroupToEditQuery['groupById']>

type Settings = Omit<GroupSettingsInput, 'memberStyle' | 'formSpecUrl' | 'customSignupFields'>

/** The fields of a group that the editor shows and changes, by their path in an update. */
export type GroupFields = Pick<
  UpdateGroupInput,
  'name' | 'summary' | 'picture' | 'coverPhoto' | 'country' | 'isTemplate' | 'whitelabelVerbage'
> & { [Name in keyof Settings as `settings.${Name}`]: Settings[Name] }

/** For a group's description and its texts for newcomers, in characters. */
export const MAX_TEXT_LENGTH = 400

const IN_SETTINGS = 'settings.'

/** Settings that are edited as they are stored. The type makes the compiler report a missing setting. */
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

/** The order of the group's subscriptions. By default, the order in which they are stored. */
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

/** A group that sells memberships can't be public, because buying one would have no benefit. */
export const mustStayPrivate = (group: EditedGroup) => Boolean(!isEventGroup(group) && group.doesSellMembership && isMerchantReady(group))

const withoutEmpty = (fields: Partial<GroupFields>): Partial<GroupFields> =>
  Object.fromEntries(Object.entries(fields).map(([path, value]) => [path, value === '' ? null : value]))

/** An empty text counts as null. */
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

/** Sends only the changed fields with their previous values, so that other people's edits are kept. */
export function getGroupUpdate(group: EditedGroup, before: Partial<GroupFields>, after: Partial<GroupFields>) {
  const sent = getChangedFields(before, after)
  const { 'settings.protectionLevel': level } = { ...groupToUpdateInput(group), ...sent }
  if (level === ViewPermission.Public && mustStayPrivate(group))
    // Buying a membership replaces the approval.
    Object.assign(sent, { 'settings.protectionLevel': ViewPermission.Private, 'settings.approvalRequired': false })
  return { input: toGroupInput(group._id, sent), before: toGroupInput(group._id, before) }
}
