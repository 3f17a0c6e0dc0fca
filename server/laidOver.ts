import { formerMembers, mergeMembers, textsOf } from 'qv-core/rules/changes'
import { type UserRecord, users } from './records'
import { Refusal } from './refusal'
import { Collection, type Stored } from './store/collection'

/** Who has changed a text last. Its `_id` is the record's with the text's place in it. */
interface WriterRecord extends Stored {
  record: string
  user: string
}

const writers = new Collection<WriterRecord>('writers', { record: 'record' })

const writerOf = (record: Stored, place: string) => writers.get(record._id + place)?.user

function noteWriter(record: Stored, place: string, { _id: user }: UserRecord) {
  const _id = record._id + place
  if (writers.get(_id)) writers.update(_id, { user })
  else writers.insert({ _id, record: record._id, user })
}

/** Goes with the record. */
export const forgetWriters = (record: Stored) => writers.removeWhere({ record: record._id })

/** Says who has changed texts, and then what stands there now. */
class TextChanged extends Refusal {
  constructor(names: string, texts: readonly string[]) {
    super(
      [`${names} changed ${texts.length > 1 ? 'these texts' : 'this text'} meanwhile. Save again to keep yours.`, ...texts].join('\n\n'),
    )
    Object.assign(this.extensions, { code: 'TEXT_CHANGED', texts })
  }
}

function namesOf(ids: readonly (string | undefined)[], user: UserRecord): string {
  if (ids.every((id) => id === user._id)) return 'You have'
  const names = users.getAll([...new Set(ids)]).map(({ profile }) => profile.full_name ?? 'Somebody')
  return `${names.join(' and ') || 'Somebody'} ${names.length > 1 ? 'have' : 'has'}`
}

/** What a form was opened with, from whoever sends what he has made of it. */
export interface Formerly<Input> {
  /** Without it the changes hold as they are. */
  before?: Input | null
  /** Texts of others that the person has read by now, and wants to replace. */
  seen?: readonly string[] | null
}

interface Edit<Item, Input> extends Formerly<Input> {
  user: UserRecord
  input: Input
  /** The members that an input changes, as the record has them. */
  store(input: Input): Partial<Item>
}

/** Somebody's changes, laid over what others have made of the record meanwhile. A text that both have changed isn't replaced unread. */
export function laidOver<Item extends Stored, Input extends object>(
  record: Item,
  { user, input, store, before, seen }: Edit<Item, Input>,
): Partial<Item> {
  const opened = before && store(formerMembers(input, before))
  const changes = opened ? mergeMembers(opened, store(input), record) : store(input)
  const [formerly, now] = [textsOf(opened), textsOf(record)]
  const changed = [...textsOf(changes)].flatMap(([place, text]) => (text === (now.get(place) ?? '') ? [] : place))
  // Forms show some texts otherwise than they are stored: only what somebody has changed is in dispute.
  const disputed = changed.filter((place) => opened && now.get(place) && now.get(place) !== formerly.get(place) && writerOf(record, place))
  const theirs = [...new Set(disputed.map((place) => now.get(place) ?? ''))]
  if (theirs.some((text) => !seen?.includes(text))) {
    throw new TextChanged(
      namesOf(
        disputed.map((place) => writerOf(record, place)),
        user,
      ),
      theirs,
    )
  }
  for (const place of changed) noteWriter(record, place, user)
  return changes
}
