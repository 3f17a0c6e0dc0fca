import { randomUUID } from 'node:crypto'

// biome-ignore lint/suspicious/noExplicitAny: an earlier release stored it, whatever today's types say.
type OldRecord = Record<string, any>

/** Lets a step change every record of a collection in place. */
export type ChangeEach = (collection: string, change: (record: OldRecord) => void) => void

/**
 * What releases change in stored records, by the format that the records have afterwards: SQL, or a walk over them.
 * Another change gets the next number. Columns, the search and the table of used files follow when all steps are taken,
 * so a step reads `data`; where only they change, because a function behind them does, the step is empty. It uses nothing
 * of ours but what it is given: it must still do the same when everything else has changed.
 *
 *     3: "UPDATE cards SET data = json_set(data, '$.isNews', json('true')) WHERE data ->> '$.type' = 'blog'",
 *     4: (changeEach) => changeEach('messages', (message) => { message.attachments = [message.attachment] }),
 */
export const migrations: Record<number, string | ((changeEach: ChangeEach) => void)> = {
  2: '',
  // The parts of events and courses that several people change at once are told apart by ids.
  3(changeEach) {
    const name = (parts: OldRecord[] | null | undefined, alsoIn: (part: OldRecord) => void = () => {}) => {
      for (const part of parts ?? []) {
        part._id ??= randomUUID()
        alsoIn(part)
      }
    }
    for (const collection of ['groups', 'cards'])
      changeEach(collection, ({ timeAndPlaceSettings, eventOverviewDetails, courseItems }) => {
        name(timeAndPlaceSettings)
        name(eventOverviewDetails?.sponsorSettings?.tiers, ({ sponsors }) => name(sponsors))
        name(courseItems?.levels, ({ steps: parts }) => name(parts))
      })
  },

  // Whether a post bears its author's name was read from the settings of the post and its chapter, and changed with them.
  // Of a pledge an edit changed only who may see the tasks. The names of people who had signed up without one were stored.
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

  // Who had muted a conversation had switched off its push messages, which silenced it everywhere.
  5: `
    INSERT OR IGNORE INTO notificationLevels (_id, data)
    SELECT replace(_id, ':PUSH:', ':PUBSUB:'), json_set(data, '$._id', replace(_id, ':PUSH:', ':PUBSUB:'), '$.channel', 'PUBSUB')
    FROM notificationLevels
    WHERE data ->> '$.category' = 'newMessage' AND data ->> '$.channel' = 'PUSH' AND data ->> '$.level' = 'OFF' AND data ->> '$.stream' IS NOT NULL;
  `,

  // How far somebody has come in a course was kept as a number. Now every level and step that is done has its name.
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
}
