import { equal } from '@wry/equality'
import type { CustomFieldType, CustomSignupField, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { camelCase, stripSpecialChars } from 'qv-core/utilities/text'

/** A question while somebody edits it. */
export interface EditedField extends CustomSignupFieldInput {
  /** Tells it from the others until it has its id. */
  key: string
  /** The id that somebody has typed. */
  tempId?: string
}

type StoredFields = readonly CustomSignupField[] | null | undefined

export const toEditedFields = (fields: StoredFields): EditedField[] =>
  (fields ?? []).map(({ __typename: _, ...field }, index) => ({ ...field, key: field.id || `stored-${index}` }))

export const SPECIAL_PROFILE_FIELDS = [
  { type: 'profile_location', label: 'Request Location', customText: 'Proximity' },
  { type: 'profile_organization', label: 'Request Organization', customText: 'Organization' },
] as const satisfies { type: CustomFieldType; label: string; customText: string }[]

export const isProfileField = ({ type }: Pick<EditedField, 'type'>) => SPECIAL_PROFILE_FIELDS.some((each) => each.type === type)

const numbered = (fields: readonly EditedField[]): EditedField[] => fields.map((field, index) => ({ ...field, index }))

let count = 0

const blankField = (): EditedField => {
  count += 1
  return { key: `new-${count}`, prompt: '', customText: '', options: [], selectMultiple: false }
}

export const addField = (fields: readonly EditedField[], values: CustomSignupFieldInput) =>
  numbered([...fields, { ...blankField(), type: 'shortanswer', ...values }])

/** What is asked of the profile comes before the other questions. */
export const addProfileField = (fields: readonly EditedField[], values: CustomSignupFieldInput) =>
  numbered([{ ...blankField(), allowOther: false, ...values }, ...fields])

export const removeField = (fields: readonly EditedField[], key: string) => numbered(fields.filter((field) => field.key !== key))

export const changeField = (fields: readonly EditedField[], key: string, changes: Partial<EditedField>) =>
  fields.map((field) => (field.key === key ? { ...field, ...changes } : field))

/** Puts a question where another one stands. */
export function moveField(fields: readonly EditedField[], moved: string, target: string) {
  const placeOf = (key: string) => fields.findIndex((field) => field.key === key)
  return numbered(fields.toSpliced(placeOf(moved), 1).toSpliced(placeOf(target), 0, fields[placeOf(moved)]))
}

const without = ({ key: _, index: __, ...field }: EditedField) => field

const find = (fields: readonly EditedField[], id: string | null | undefined) => fields.find((field) => id && field.id === id)

/** What somebody else has changed since `before` stays, unless it was changed here as well. */
function mergeFields(before: readonly EditedField[], edited: readonly EditedField[], stored: readonly EditedField[]) {
  const kept = edited.flatMap((field) => {
    const old = find(before, field.id)
    const now = find(stored, field.id)
    if (!old) return field
    if (!now) return equal(without(old), without(field)) ? [] : field
    const changes = Object.entries(field).filter(([name, value]) => !equal(value, old[name as keyof EditedField]))
    return { ...now, ...Object.fromEntries(changes) }
  })
  // When only the answer to a save was lost, the next one finds what that has stored.
  const isOurs = ({ id, prompt }: EditedField) => edited.some((field) => field.tempId === id && field.prompt === prompt)
  return numbered([...kept, ...stored.filter((field) => !find(before, field.id) && !isOurs(field))])
}

let lastNumber = 0

/** An id that says what it is about, and that no other question has. */
function makeId(field: CustomSignupFieldInput, taken: ReadonlySet<unknown>, place?: string | null): string {
  lastNumber += 1
  const words = [...(place ? [place] : []), field.index, `${camelCase(field.prompt ?? '')}${lastNumber}`]
  const id = stripSpecialChars(`cf_${words.join('_')}`)
  return taken.has(id) ? makeId(field, taken, place) : id
}

/** New questions get the ids under which they will be stored. New ids name the library that asks, if one does. */
function withIds(fields: readonly EditedField[], stored: readonly EditedField[], libraryUrl?: string | null): EditedField[] {
  const taken = new Set([...fields, ...stored].map(({ id, tempId }) => id || tempId?.trim()))
  return fields.map((field) => (field.id ? field : { ...field, tempId: field.tempId?.trim() || makeId(field, taken, libraryUrl) }))
}

/** The questions as they are stored. Each keeps the id that it gets here: the answers refer to it. */
export const toStoredFields = (fields: readonly EditedField[], libraryUrl?: string | null): CustomSignupFieldInput[] =>
  withIds(fields, [], libraryUrl).map(({ key: _, tempId, ...field }) => ({
    ...field,
    id: field.id || tempId,
    defaultComparator: field.defaultComparator || 'MULTI_AND_POS',
  }))

/** Edits are laid over what is stored by now. A second try begins with `fields`, which have their ids. */
export function layOver(before: readonly EditedField[], edited: readonly EditedField[], now: StoredFields, libraryUrl?: string | null) {
  const stored = toEditedFields(now)
  const fields = withIds(edited, stored, libraryUrl)
  return { fields, merged: mergeFields(before, fields, stored) }
}
