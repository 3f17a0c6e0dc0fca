import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useMd } from 'qv-core/utilities/useMd'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

interface MessageAnnouncerProps {
  newest: MessageFragmentOmitThreadFragment | undefined
  /** Whether the list has loaded. Only later messages are announced. */
  isLoaded: boolean
}

/** Announces other people's new messages to screen readers. */
export function MessageAnnouncer({ newest, isLoaded }: MessageAnnouncerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message' })
  const { currentUser } = useCurrentUser()
  const { toPlainText } = useMd()
  const [announcedUntil, setAnnouncedUntil] = useState<string>()
  const created = newest?.created ?? ''
  if (isLoaded && announcedUntil === undefined) setAnnouncedUntil(created)
  const isNew = announcedUntil !== undefined && created > announcedUntil && newest?.author?._id !== currentUser?._id
  return (
    <p role="status" className="out-of-sight">
      {/* A new element for each message, so that one with the same text as the last is announced too. */}
      {isNew && (
        <span key={newest?._id}>
          {`${newest?.author?.profile?.full_name ?? ''}: ${toPlainText(newest?.text ?? '') || t('attachment', 'Attachment')}`}
        </span>
      )}
    </p>
  )
}
