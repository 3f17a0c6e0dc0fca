import { formatDate } from 'qv-core/utilities/formatDate'

export const MessageDateDivider = ({ created }: { created: string | null | undefined }) => (
  <time className="message-date" dateTime={created ?? undefined}>
    {formatDate(created, 'dddd, MMMM Do YYYY, h:mm a')}
  </time>
)
