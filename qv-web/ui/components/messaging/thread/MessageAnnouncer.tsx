import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useMd } from 'qv-core/utilities/useMd'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

interface MessageAnnouncerProps {
  newest: MessageFragmentOmitThreadFragment | undefined
  /** Messages that are there when the list has loaded aren't announced. */
  isLoaded: boolean
}

/** Announces other people's new messages to screen readers. */
export function MessageAnnouncer({ newest, isLoaded }: MessageAnnouncerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message' })
  const { currentUser } = useCurrentUser()
  const { toPlainText } = useMd()
  const [since, setSince] = useState<string>()
  const created = newest?.created ?? ''
  if (isLoaded && since === undefined) setSince(created)
  const isNews = since !== undefined && created > since && newest?.author?._id !== currentUser?._id
  return (
    <p role="status" className="out-of-sight">
      {isNews && `${newest?.author?.profile?.full_name ?? ''}: ${toPlainText(newest?.text ?? '') || t('attachment', 'Attachment')}`}
    </p>
  )
}
