import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { capitalizeWords } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { chosenPicture, type Shelf } from '../../components/shelf/libraryCards'
import { UpdateCardModal } from '../../components/shelf/UpdateCardModal'
import { ButtonLink } from '../../dsc/button/Button'
import { ArrowLeftIcon, LockIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import './ShelfHeader.css'

interface ShelfHeaderProps {
  shelf: Shelf
  /** The viewer has no access to the shelf's contents. */
  blockContent: boolean
}

export function ShelfHeader({ shelf, blockContent }: ShelfHeaderProps) {
  const cover = chosenPicture(shelf.media?.thumb) ?? getDefaultCoverImage(shelf.title)
  return (
    <header className="shelf-header" style={getGradientBackgroundStyle(cover, 0.5, 0.78)}>
      <ShelfBody shelf={shelf} blockContent={blockContent} />
    </header>
  )
}

function ShelfBody({ shelf, blockContent }: ShelfHeaderProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.shelf.shelfBody' })
  const { group, title, body } = shelf
  const groupPath = group && `/g/${group._id}`
  return (
    <div className="shelf-header-content">
      <Avatar name={title} picture={chosenPicture(shelf.media?.icon, group?.profile?.picture)} size={104} isPerson={false} />
      <div className="shelf-header-text">
        <h1>{title}</h1>
        {body && <p>{body}</p>}
        <small>
          {groupPath && (
            <span>
              by <Link to={groupPath}>{group.profile?.full_name}</Link>
            </span>
          )}
          {shelf.loggedInUserFollows && <span>{capitalizeWords(t('subscribed_caps', 'subscribed'))}</span>}
        </small>
        {blockContent && (
          <p className="shelf-closed">
            <LockIcon size={18} />
            {t('membership_required', 'Only members can see these collections.')}
          </p>
        )}
        {groupPath && (
          <ButtonLink to={groupPath} icon={<ArrowLeftIcon size={18} />}>
            {t('return_to_group', 'Return to group')}
          </ButtonLink>
        )}
      </div>
      {!blockContent && (
        <UpdateCardModal cardToEdit={shelf} createOn followOn redirectTo={groupPath || getRootRedirects().root_redirect_loggedin} />
      )}
    </div>
  )
}
