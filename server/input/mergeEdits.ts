import { mergeRecord, textsOf, valuesBefore } from 'qv-core/rules/merge/mergeRecords'
import { UserError } from '../errors'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

/** The last author of a text. The `_id` is the record's id followed by the path of the text. */
interface WriterRecord extends Stored {
  record: string
  user: string
}

const writers = new Collection<WriterRecord>('writers', { record: 'record' })

const writerOf = (record: Stored, path: string) => writers.get(record._id + path)?.user

function saveWriter(record: Stored, path: string, { _id: user }: UserRecord) {
  const _id = record._id + path
  if (writers.get(_id)) writers.update(_id, { user })
  else writers.insert({ _id, record: record._id, user })
}

/** Call this when the record is deleted. */
export const removeWriters = (record: Stored) => writers.removeWhere({ record: record._id })

/** A paragraph that two people have changed. */
interface Conflict {
  mine: string
  theirs: string
}

/** Tells the client who has changed the same paragraphs, and how. */
class EditConflict extends UserError {
  constructor(names: string, conflicts: readonly Conflict[]) {
    super(`${names} changed ${conflicts.length > 1 ? 'these texts' : 'this text'} in the meantime.`)
    Object.assign(this.extensions, { disputes: conflicts })
  }
}

function namesOf(ids: readonly (string | undefined)[], user: UserRecord): string {
  if (ids.every((id) => id === user._id)) return 'You have'
  const names = users.getAll([...new Set(ids)]).map(({ profile }) => profile.full_name ?? 'Somebody')
  return `${names.join(' and ') || 'Somebody'} ${names.length > 1 ? 'have' : 'has'}`
}

/** What a form sends along with its changes, so that they can be merged. */
export interface EditBase<Input> {
  /** The values with which the form was opened. Without them, the changes are applied as they are. */
  before?: Input | null
  /** For paragraphs in conflict: the versions that the user has decided to discard. */
  seen?: readonly string[] | null
}

interface EditOptions<Item, Input> extends EditBase<Input> {
  user: UserRecord
  input: Input
  /** Converts input to the fields of the record that it changes. */
  store(input: Input): Partial<Item>
}

/**
 * Merges a user's edit with changes that others have saved since the form was opened. If two people changed the same paragraph, it throws
 * an EditConflict with both versions. The client then sends the edit again, with the version to discard in `seen`.
 */
export function mergeEdits<Item extends Stored, Input extends object>(
  record: Item,
  { user, input, store, before, seen }: EditOptions<Item, Input>,
): Partial<Item> {
  const conflicts = new Map<string, Conflict>()
  const otherWriters = new Set<string>()
  function resolveConflict(mine: string | undefined, theirs: string, path: string) {
    if (mine === undefined) return seen?.includes(theirs) ? undefined : theirs
    const writer = writerOf(record, path)
    // Without a writer, nobody has edited the text. It only differs because the form formats it differently, which is no conflict.
    if (!writer || seen?.includes(theirs)) return mine
    if (seen?.includes(mine)) return theirs
    // A post's text and its description are often the same. Report that conflict once.
    conflicts.set(theirs, { mine, theirs })
    otherWriters.add(writer)
    return mine
  }
  const changes = before ? mergeRecord(store(valuesBefore(input, before)), store(input), record, resolveConflict) : store(input)
  if (conflicts.size > 0) throw new EditConflict(namesOf([...otherWriters], user), [...conflicts.values()])
  const current = textsOf(record)
  for (const [path, text] of textsOf(changes)) if (text !== (current.get(path) ?? '')) saveWriter(record, path, user)
  return changes
}
