import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../dsc/image/Avatar'
import './PostboxPromptButton.css'

interface PostboxPromptButtonProps {
  /** Asks for a post. */
  defaultPromptText?: string | null
  /** Posts don't show who wrote them. */
  isAnonymous?: boolean
  /** How many places there are to post into. */
  numberOfPrompts?: number
  onClick(): void
}

/** Looks like the field in which somebody is about to write. */
export function PostboxPromptButton({ defaultPromptText, isAnonymous, numberOfPrompts, onClick }: PostboxPromptButtonProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { full_name: name, picture } = currentUser?.profile ?? {}
  return (
    <button type="button" className="postbox" onClick={onClick}>
      {isAnonymous ? <Avatar /> : <Avatar name={name} picture={picture} />}
      <span className="postbox-prompt" dir="auto">
        {defaultPromptText || t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.share_something', 'Share Something')}
      </span>
      {Boolean(numberOfPrompts) && <span className="multi-postbox-number">{numberOfPrompts}</span>}
    </button>
  )
}
