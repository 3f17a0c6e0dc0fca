/** The first and the last day as "2026-05-31"; empty while they are open. */
export interface DayRange {
  startDay: string
  endDay: string
}

/** What takes one day stays one day. A year that is still being typed must not move the other end. */
export const withStartDay = ({ startDay, endDay }: DayRange, day: string): DayRange => ({
  startDay: day,
  endDay: !endDay || endDay === startDay ? day : endDay,
})

/** The first press on a calendar takes one day, whatever stood there; the second one, before it or behind it, makes a range of it. */
export const withPickedDay = (begun: string | undefined, day: string): DayRange => {
  const [startDay, endDay] = [begun ?? day, day].toSorted()
  return { startDay, endDay }
}
