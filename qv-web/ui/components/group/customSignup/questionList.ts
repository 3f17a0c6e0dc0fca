import type { CustomFieldType, CustomSignupField, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { randomId } from 'qv-core/utilities/randomId'
import { camelCase, stripSpecialChars } from 'qv-core/utilities/text'

/** A question that is being edited. */
export interface EditedField extends CustomSignupFieldInput {
  /** Identifies the question while the list is edited. A new question has no id yet. */
  key: string
  /** The id that the user has typed. */
  tempId?: string
}

type StoredFields = readonly CustomSignupField[] | null | undefined

export const toEditedFields = (fields: StoredFields): EditedField[] =>
  (fields ?? []).map(({ __typename: _, ...field }, index) => ({ ...field, key: field.id || `${index} ${field.prompt}` }))

export const SPECIAL_PROFILE_FIELDS = [
  { type: 'profile_location', label: 'Request Location', customText: 'Proximity' },
  { type: 'profile_organization', label: 'Request Organization', customText: 'Organization' },
] as const satisfies { type: CustomFieldType; label: string; customText: string }[]

export const isProfileField = ({ type }: Pick<EditedField, 'type'>) => SPECIAL_PROFILE_FIELDS.some((each) => each.type === type)

const withIndexes = (fields: readonly EditedField[]): EditedField[] => fields.map((field, index) => ({ ...field, index }))

const blankField = (): EditedField => ({ key: randomId(), prompt: '', customText: '', options: [], selectMultiple: false })

export const addField = (fields: readonly EditedField[], values: CustomSignupFieldInput) =>
  withIndexes([...fields, { ...blankField(), type: 'shortanswer', ...values }])

/**
 * Adds a question about the profile at the start of the list. If the group already asks it, its id is kept, because answers refer to it. A new
 * id mustn't name the group: everybody can read the answers, but not who belongs to a secret group.
 */
export function addProfileField(fields: readonly EditedField[], stored: StoredFields, values: CustomSignupFieldInput) {
  const id = stored?.find(({ type }) => type === values.type)?.id || values.type
  return withIndexes([{ ...blankField(), id, allowOther: false, ...values }, ...fields])
}

export const removeField = (fields: readonly EditedField[], key: string) => withIndexes(fields.filter((field) => field.key !== key))

export const changeField = (fields: readonly EditedField[], key: string, changes: Partial<EditedField>) =>
  fields.map((field) => (field.key === key ? { ...field, ...changes } : field))

/** Moves a question to the position of another one. */
export function moveField(fields: readonly EditedField[], moved: string, target: string) {
  const indexOf = (key: string) => fields.findIndex((field) => field.key === key)
  return withIndexes(fields.toSpliced(indexOf(moved), 1).toSpliced(indexOf(target), 0, fields[indexOf(moved)]))
}

/** Creates an id that describes the question. It ends with the key, because answers to a deleted question with the same text are kept. */
const createId = (key: string, { index, prompt }: CustomSignupFieldInput, libraryUrl?: string | null) =>
  stripSpecialChars(['cf', ...(libraryUrl ? [libraryUrl] : []), index, camelCase(`${prompt ?? ''}${key}`)].join('_'))

/** Ids created for new questions. When a save succeeded but its response was lost, the retry uses the same ids. */
const createdIds = new Map<string, string>()

/**
 * The questions as they are stored, without empty options. A new question gets its id here and keeps it, because answers refer to it. If a
 * library asks the question, the id contains the library's URL.
 */
export function toStoredFields(fields: readonly EditedField[], libraryUrl?: string | null): CustomSignupFieldInput[] {
  return fields.map(({ key, tempId, ...field }) => {
    const id = field.id || tempId?.trim() || createdIds.get(key) || createId(key, field, libraryUrl)
    if (!field.id && !tempId?.trim()) createdIds.set(key, id)
    const options = field.options?.filter((option) => option?.trim())
    return { ...field, id, options, defaultComparator: field.defaultComparator || 'MULTI_AND_POS' }
  })
}

/** The questions as they were when the edit began. */
export const toPreviousFields = (fields: readonly EditedField[]): CustomSignupFieldInput[] =>
  fields.map(({ key: _, tempId: __, ...field }) => field)
