import { isHero, peopleApartFrom, type Viewer } from './rights'
import type { Collection, Stored, WalkOptions } from './store/collection'

interface Counted<Item> extends WalkOptions<Item> {
  /** The column that says whose the record is. */
  by: string
  isShown: (item: Item) => boolean
}

/**
 * How many records the viewer finds where they are listed. Only those are looked at one by one that he may not be shown: of closed
 * accounts, of heroes, of who is apart from him, and to a hero of anybody.
 */
export function countShown<Item extends Stored>(viewer: Viewer, collection: Collection<Item>, { by, isShown, ...options }: Counted<Item>) {
  const { where, sql = '1', values = [] } = options
  const apart = JSON.stringify(viewer ? peopleApartFrom(viewer) : [])
  const doubtful = `EXISTS (SELECT 1 FROM users WHERE users._id = "${collection.name}"."${by}" AND
    (mayBeHidden = 1 OR users._id IN (SELECT value FROM json_each(?))))`
  const hidden = collection.walk({
    ...options,
    ...(isHero(viewer) ? {} : { sql: `(${sql}) AND ${doubtful}`, values: [...values, apart] }),
    keep: (item) => !isShown(item),
  })
  return collection.count(where, { sql, values }) - [...hidden].length
}
