import { randomUUID } from 'node:crypto'

// biome-ignore lint/suspicious/noExplicitAny: records of earlier releases don't match today's types.
type OldRecord = Record<string, any>

/** Calls `change` for every record. It changes the record in place. */
export type ChangeEach = (collection: string, change: (record: OldRecord) => void) => void

/**
 * Migrations of stored records, by the format version that they lead to: SQL, or a function that changes records.
 *
 * Each change of the format gets the next number. It only changes `data`: columns, the search index and the table of file uses are rebuilt
 * afterwards. If only the code that computes those has changed, the migration is empty. A migration must not import other code of the
 * server, which may change in a later release.
 *
 *     3: "UPDATE cards SET data = json_set(data, '$.isNews', json('true')) WHERE data ->> '$.type' = 'blog'",
 *     4: (changeEach) => changeEach('messages', (message) => { message.attachments = [message.attachment] }),
 */
export const migrations: Record<number, string | ((changeEach: ChangeEach) => void)> = {
  2: '',
  // Gives ids to the parts of events and courses, so that edits by several people can be merged.
  3(changeEach) {
    const addIds = (parts: OldRecord[] | null | undefined, addInside: (part: OldRecord) => void = () => {}) => {
      for (const part of parts ?? []) {
        part._id ??= randomUUID()
        addInside(part)
      }
    }
    for (const collection of ['groups', 'cards'])
      changeEach(collection, ({ timeAndPlaceSettings, eventOverviewDetails, courseItems }) => {
        addIds(timeAndPlaceSettings)
        addIds(eventOverviewDetails?.sponsorSettings?.tiers, ({ sponsors }) => addIds(sponsors))
        addIds(courseItems?.levels, ({ steps }) => addIds(steps))
      })
  },

  // Posts now store whether they are anonymous, which used to follow from the settings of the post and its chapter. Pledges become as
  // private as their tasks. The names of users who signed up anonymously are removed.
  4: `
    UPDATE cards SET data = json_set(data, '$.isAnonymous', json('true'))
    WHERE data ->> '$.type' NOT IN ('library', 'shelf', 'book', 'chapter') AND (
      data ->> '$.library_settings.displaySocialHeaders' = false
      OR data ->> '$.parent' IN (
        SELECT _id FROM cards WHERE data ->> '$.type' = 'chapter' AND data ->> '$.library_settings.displaySocialHeaders' = false
      )
    );

    UPDATE cards SET data = json_patch(data, '{ "library_settings": { "protectionLevel": "private" } }')
    WHERE coalesce(data ->> '$.library_settings.protectionLevel', 'unset') IN ('unset', 'public') AND _id IN (
      SELECT pledge.data ->> '$.parent' FROM cards AS task JOIN cards AS pledge ON pledge._id = task.data ->> '$.parent'
      WHERE task.data ->> '$.type' = 'task' AND pledge.data ->> '$.type' = 'pledge'
        AND task.data ->> '$.library_settings.protectionLevel' = 'private'
    );

    UPDATE cards SET data = json_set(data, '$.title', (SELECT data ->> '$.username' FROM users WHERE 'feed-' || _id = cards.data ->> '$.url'))
    WHERE data ->> '$.url' IN (SELECT 'feed-' || _id FROM users WHERE data ->> '$.isAnonymous' = true);

    UPDATE users SET data = json_set(
      json_remove(data, '$.profile.first_name', '$.profile.last_name', '$.profile.short_bio'),
      '$.profile.full_name', data ->> '$.username'
    )
    WHERE data ->> '$.isAnonymous' = true AND data ->> '$.profile.full_name' <> data ->> '$.username';
  `,

  // Muting a conversation used to turn off its push notifications, which silenced everything. Now each channel has its own level.
  5: `
    INSERT OR IGNORE INTO notificationLevels (_id, data)
    SELECT replace(_id, ':PUSH:', ':PUBSUB:'), json_set(data, '$._id', replace(_id, ':PUSH:', ':PUBSUB:'), '$.channel', 'PUBSUB')
    FROM notificationLevels
    WHERE data ->> '$.category' = 'newMessage' AND data ->> '$.channel' = 'PUSH' AND data ->> '$.level' = 'OFF' AND data ->> '$.stream' IS NOT NULL;
  `,

  // Progress in a course was stored as numbers. Now it lists the ids of completed levels and steps.
  6(changeEach) {
    const levelsOf = new Map<string, OldRecord[]>()
    changeEach('cards', ({ _id, courseItems }) => {
      if (courseItems?.levels) levelsOf.set(_id, courseItems.levels)
    })
    changeEach('userCourses', (course) => {
      for (const progress of course.rawProgress) {
        const level = levelsOf.get(course.courseId)?.[progress.level - 1]
        progress.done = (progress.type === 'level_complete' ? level : level?.steps?.[progress.step - 1])?._id ?? ''
      }
      delete course.currentState
    })
  },

  // The blocks of a group's pages used to belong to its founder, and disappeared when the founder was suspended or blocked.
  7: `
    UPDATE cards SET data = json_set(cards.data, '$.author', shelf.data ->> '$.group') FROM cards AS shelf
    WHERE cards.data ->> '$.type' = 'dynamic' AND shelf._id = cards.data ->> '$.shelf' AND shelf.data ->> '$.group' IS NOT NULL
      AND cards.data ->> '$.author' = shelf.data ->> '$.author'
  `,

  // Personal feeds kept the name that their owner had at the sign-up, and events that had moved online kept their address. The search index no
  // longer contains usernames.
  8(changeEach) {
    const names = new Map<string, string>()
    changeEach('users', ({ _id, profile }) => {
      names.set(`feed-${_id}`, profile.full_name)
    })
    // Some people have given their feed a title of their own.
    const editedTitles = new Set<string>()
    changeEach('writers', ({ _id }) => {
      if (_id.endsWith('/title')) editedTitles.add(_id)
    })
    for (const collection of ['groups', 'cards'])
      changeEach(collection, (record) => {
        if (!editedTitles.has(`${record._id}/title`)) record.title = names.get(record.url) ?? record.title
        for (const session of [record.eventOverviewDetails, ...(record.timeAndPlaceSettings ?? [])])
          if (session?.eventLocationSettings?.type === 'virtual') delete session.eventLocationSettings.venue
      })
  },
}
