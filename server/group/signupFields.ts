import type { CustomFieldManager, CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { writeCsv } from '../files/csv'
import { organizations } from '../people/organizations'
import { canViewEmail, groupsAbove, hasBlocked, type Viewer } from '../permissions'
import { type GroupRecord, memberships, type UserRecord, users } from '../store/records'

/** The questions of one group, or of the platform. */
interface FieldSet {
  /** Null for the platform. */
  parentGroup: GroupRecord | null
  manager: CustomFieldManager
  signupFields: readonly CustomSignupField[]
}

export function platformFields(): FieldSet {
  const forms = findCard('root')?.platformSettings?.forms ?? []
  const fields = forms.flatMap((form) => findCard(form?.formCardUrl)?.formSpecificationSettings?.form?.fields ?? [])
  return { parentGroup: null, manager: 'platform', signupFields: fields }
}

const answersTo = ({ parentGroup, manager }: FieldSet, person: UserRecord) =>
  person.profile.customFields?.find((set) => set.manager === manager && set.parentGroup === (parentGroup?._id ?? null))

/** The questions without an answer. Once the person has answered all required ones, the optional ones aren't shown again. */
function unansweredFields(set: FieldSet, person: UserRecord): readonly CustomSignupField[] {
  const answered = answersTo(set, person)
    ?.values.filter(({ values }) => values?.some(Boolean))
    .map(({ id }) => id)
  if (!answered) return set.signupFields
  const unanswered = set.signupFields.filter(({ id }) => !answered.includes(id))
  return unanswered.some(({ required }) => required) ? unanswered : []
}

/** All signup questions for new members: from the group, its parent groups and the platform. */
export function fieldSetsFor(viewer: Viewer, group: GroupRecord, withoutCompleted: boolean | null | undefined): FieldSet[] {
  const own = [group, ...groupsAbove(group)].map(
    (askingGroup): FieldSet => ({
      parentGroup: askingGroup,
      manager: 'group',
      signupFields: askingGroup.settings.customSignupFields ?? [],
    }),
  )
  return [...own, platformFields()]
    .map((set) => (withoutCompleted && viewer ? { ...set, signupFields: unansweredFields(set, viewer) } : set))
    .filter(({ signupFields }) => signupFields.length > 0)
}

/** The answer as text. If the question is about a profile field, the field's current value. */
function answerText(viewer: Viewer, person: UserRecord, { id, type }: CustomSignupField, set: FieldSet): string {
  const values =
    answersTo(set, person)
      ?.values.find((value) => value.id === id)
      ?.values?.filter(Boolean) ?? []
  // Members who have blocked the admin may have moved, or changed jobs, to get away from them.
  if (type?.startsWith('profile_') && viewer && hasBlocked(person, viewer)) return ''
  if (values.length > 0 && type === 'profile_location') return person.profile.location?.formatted_address ?? ''
  if (values.length > 0 && type === 'profile_organization') return organizations.get(person.profile.organization)?.name ?? ''
  return values.join('; ')
}

// Questions about the profile have no prompt of their own.
const headingOf = ({ type, prompt }: CustomSignupField) =>
  prompt || (type === 'profile_location' ? 'Location' : type === 'profile_organization' ? 'Organization' : '')

/** The members' answers to the group's own questions, one row per member. */
export function answersAsCsv(viewer: Viewer, group: GroupRecord): string {
  const set: FieldSet = { parentGroup: group, manager: 'group', signupFields: group.settings.customSignupFields ?? [] }
  const members = memberships.list({ group: group._id, standing: ['admin', 'member'] }, { order: 'since' })
  const people = users.getAll(members.map(({ user }) => user)).filter(({ accountStatus }) => accountStatus !== 'inactive')
  return writeCsv([
    ['Name', 'Email', ...set.signupFields.map(headingOf)],
    ...people.map((person) => [
      person.profile.full_name,
      canViewEmail(viewer, person) ? person.email : null,
      ...set.signupFields.map((field) => answerText(viewer, person, field, set)),
    ]),
  ])
}
