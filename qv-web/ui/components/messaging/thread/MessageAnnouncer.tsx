import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useMd } from 'qv-core/utilities/useMd'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

interface MessageAnnouncerProps {
  newest: MessageFragmentOmitThreadFragment | undefined
  /** What is there by then is no news. */
  isLoaded: boolean
}

/** Says what others write to somebody who doesn't see it come. */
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
