export const HitDate = ({ date }: { date: string | null | undefined }) =>
  date && <time dateTime={date}>{new Date(date).toLocaleString(undefined, { dateStyle: 'medium', timeStyle: 'short' })}</time>
