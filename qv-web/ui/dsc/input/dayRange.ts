/** The first and last day in the form "2026-05-31"; empty if not set. */
export interface DayRange {
  startDay: string
  endDay: string
}

/**
 * The range after its start was typed. A single day stays a single day. Otherwise the end doesn't move, even if the new start is later: its
 * year may still be incomplete.
 */
export const withStartDay = ({ startDay, endDay }: DayRange, day: string): DayRange => ({
  startDay: day,
  endDay: !endDay || endDay === startDay ? day : endDay,
})

/** The first click selects a single day. The second one selects the range between both days, in any order. */
export const withPickedDay = (firstDay: string | undefined, day: string): DayRange => {
  const [startDay, endDay] = [firstDay ?? day, day].toSorted()
  return { startDay, endDay }
}
