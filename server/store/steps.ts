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
export const steps: Record<number, string | ((changeEach: ChangeEach) => void)> = {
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
}
