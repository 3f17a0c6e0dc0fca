import { mergeMembers, textsOf, valuesBefore } from 'qv-core/rules/merge/mergeRecords'
import { UserError } from '../errors'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

/** Who has changed a text last. Its `_id` is the record's with the text's place in it. */
interface WriterRecord extends Stored {
  record: string
  user: string
}

const writers = new Collection<WriterRecord>('writers', { record: 'record' })

const writerOf = (record: Stored, place: string) => writers.get(record._id + place)?.user

function saveWriter(record: Stored, place: string, { _id: user }: UserRecord) {
  const _id = record._id + place
  if (writers.get(_id)) writers.update(_id, { user })
  else writers.insert({ _id, record: record._id, user })
}

/** Goes with the record. */
export const removeWriters = (record: Stored) => writers.removeWhere({ record: record._id })

/** A paragraph that two people have changed. */
interface Conflict {
  mine: string
  theirs: string
}

/** Says who has changed the same, and how. */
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

/** What a form was opened with, from whoever sends what he has made of it. */
export interface EditBase<Input> {
  /** Without it the changes hold as they are. */
  before?: Input | null
  /** Of the paragraphs that others have changed as well, the versions that may go: theirs or his own. */
  seen?: readonly string[] | null
}

interface EditOptions<Item, Input> extends EditBase<Input> {
  user: UserRecord
  input: Input
  /** The members that an input changes, as the record has them. */
  store(input: Input): Partial<Item>
}

/** Somebody's changes, laid over what others have made of the record meanwhile. Which of two versions of a paragraph holds, he decides. */
export function mergeEdits<Item extends Stored, Input extends object>(
  record: Item,
  { user, input, store, before, seen }: EditOptions<Item, Input>,
): Partial<Item> {
  const conflicts = new Map<string, Conflict>()
  const writersOfThem = new Set<string>()
  function resolveConflict(mine: string | undefined, theirs: string, place: string) {
    if (mine === undefined) return seen?.includes(theirs) ? undefined : theirs
    const writer = writerOf(record, place)
    // Forms show some texts otherwise than they are stored: only what somebody has changed is in dispute.
    if (!writer || seen?.includes(theirs)) return mine
    if (seen?.includes(mine)) return theirs
    // A post, what it calls people to and its description often say the same.
    conflicts.set(theirs, { mine, theirs })
    writersOfThem.add(writer)
    return mine
  }
  const changes = before ? mergeMembers(store(valuesBefore(input, before)), store(input), record, resolveConflict) : store(input)
  if (conflicts.size > 0) throw new EditConflict(namesOf([...writersOfThem], user), [...conflicts.values()])
  const now = textsOf(record)
  for (const [place, text] of textsOf(changes)) if (text !== (now.get(place) ?? '')) saveWriter(record, place, user)
  return changes
}
