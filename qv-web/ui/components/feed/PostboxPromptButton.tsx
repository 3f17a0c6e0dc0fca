import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../dsc/image/Avatar'
import './PostboxPromptButton.css'

interface PostboxPromptButtonProps {
  defaultPromptText?: string | null
  /** Posts don't show their author here. */
  isAnonymous?: boolean
  /** The number of channels to choose from. */
  numberOfPrompts?: number
  onClick(): void
}

/** A button that looks like a text field and opens the composer. */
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
