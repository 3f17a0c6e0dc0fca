import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetReadersOfCardQuery } from 'qv-core/graphql/card/generated/queries'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../dsc/image/Avatar'
import { Toggle } from '../../dsc/input/Toggle'
import { isHero } from '../account/userKinds'
import { getVisibilityRefSetting } from '../card/visibilityRefSetting'
import { canAuthorsHide, isPostAnonymous } from './postChapter'
import { useNewPost } from './useNewPost'

/** The name under which the user posts, and who will see the post. */
export function AuthorLine() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { chapter, state, changeSettings } = useNewPost()
  const { data } = useGetReadersOfCardQuery({ variables: { url: chapter?._id ?? '' }, skip: !chapter })
  const card = data?.cardByUrl
  const isForConnectionsOnly = isHero(currentUser) && card?.currentViewPermissions?.level === ViewPermission.Public
  const readers =
    card && getVisibilityRefSetting(isForConnectionsOnly ? { currentViewPermissions: { level: ViewPermission.Private } } : card, t)

  const isAnonymous = isPostAnonymous(chapter, state.settings.displaySocialHeaders)
  const anonymous = t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.anonymous', 'Anonymous')
  const { full_name: name, picture } = currentUser?.profile ?? {}
  return (
    <div className="new-post-author">
      {isAnonymous ? <Avatar /> : <Avatar name={name} picture={picture} />}
      <p>
        <strong>{isAnonymous ? anonymous : name}</strong>
        {readers && <small>{readers}</small>}
      </p>
      {canAuthorsHide(chapter) && (
        <label className="new-post-anonymous">
          {anonymous}
          <Toggle aria-label={anonymous} value={isAnonymous} onChange={(isHidden) => changeSettings({ displaySocialHeaders: !isHidden })} />
        </label>
      )}
    </div>
  )
}
