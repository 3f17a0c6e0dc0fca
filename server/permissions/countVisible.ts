import type { Collection, Stored, WalkOptions } from '../store/collection'
import { blockedIdsOf, isHero, type Viewer } from '.'

interface CountOptions<Item> extends WalkOptions<Item> {
  /** The column that says whose the record is. */
  userColumn: string
  isVisible: (item: Item) => boolean
}

/**
 * How many records the viewer finds where they are listed. Only those are looked at one by one that he may not be shown: of closed
 * accounts, of heroes, of who is apart from him, and to a hero of anybody.
 */
export function countVisible<Item extends Stored>(
  viewer: Viewer,
  collection: Collection<Item>,
  { userColumn, isVisible, ...options }: CountOptions<Item>,
) {
  const { where, sql = '1', values = [] } = options
  const blocked = JSON.stringify(viewer ? blockedIdsOf(viewer) : [])
  const doubtful = `EXISTS (SELECT 1 FROM users WHERE users._id = "${collection.name}"."${userColumn}" AND
    (mayBeHidden = 1 OR users._id IN (SELECT value FROM json_each(?))))`
  const hidden = collection.walk({
    ...options,
    ...(isHero(viewer) ? {} : { sql: `(${sql}) AND ${doubtful}`, values: [...values, blocked] }),
    keep: (item) => !isVisible(item),
  })
  return collection.count(where, { sql, values }) - [...hidden].length
}
