import type { Collection, Stored, WalkOptions } from '../store/collection'
import { blockedIdsOf, isHero, type Viewer } from '.'

interface CountOptions<Item> extends WalkOptions<Item> {
  /** The column with the user's id. */
  userColumn: string
  isVisible: (item: Item) => boolean
}

/**
 * How many records a list shows to the viewer. SQL counts them, and only records of deactivated accounts, children, guests and blocked
 * people are checked one by one, because no others can be hidden. If the viewer is a hero, all records are checked.
 */
export function countVisible<Item extends Stored>(
  viewer: Viewer,
  collection: Collection<Item>,
  { userColumn, isVisible, ...options }: CountOptions<Item>,
) {
  const { where, sql = '1', values = [] } = options
  const blocked = JSON.stringify(viewer ? blockedIdsOf(viewer) : [])
  const mayBeHidden = `EXISTS (SELECT 1 FROM users WHERE users._id = "${collection.name}"."${userColumn}" AND
    (mayBeHidden = 1 OR users._id IN (SELECT value FROM json_each(?))))`
  const hidden = collection.walk({
    ...options,
    ...(isHero(viewer) ? {} : { sql: `(${sql}) AND ${mayBeHidden}`, values: [...values, blocked] }),
    filter: (item) => !isVisible(item),
  })
  return collection.count(where, { sql, values }) - [...hidden].length
}
