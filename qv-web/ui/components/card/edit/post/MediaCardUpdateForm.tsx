import { formatDate } from 'qv-core/utilities/formatDate'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { IconButton } from '../../../../dsc/button/IconButton'
import { PreferencesIcon } from '../../../../dsc/icons'
import { Avatar } from '../../../../dsc/image/Avatar'
import { EditFrame } from '../../../editing/EditFrame'
import { useCardValues } from '../../../editing/useCardValues'
import { CARD_DYNAMIC } from '../../cardTypes'
import { postText } from '../texts'
import { useCardEdit } from '../useCardEdit'
import { MediaCardContentSection } from './MediaCardContentSection'
import './MediaCardUpdateForm.css'
import { MediaCardSettingsSection } from './MediaCardSettingsSection'

/** Edits the content or the settings of a post. */
export function MediaCardUpdateForm() {
  const { t } = useTranslation()
  const { card, ...edit } = useCardEdit()
  // Dynamic cards only have settings.
  const isDynamic = card.type === CARD_DYNAMIC
  const [areSettingsOpen, setAreSettingsOpen] = useState(isDynamic)
  const title = (
    <>
      <h2 className="out-of-sight">{t('common:global.verbs.edit', 'Edit')}</h2>
      <AuthorLine />
      <IconButton
        label={t('common:global.nouns.settings', 'Settings')}
        className={areSettingsOpen ? 'toggle-settings active' : 'toggle-settings'}
        aria-pressed={areSettingsOpen}
        onClick={() => setAreSettingsOpen(isDynamic || !areSettingsOpen)}
      >
        <PreferencesIcon />
      </IconButton>
    </>
  )
  return (
    <EditFrame {...edit} title={title}>
      {areSettingsOpen ? <MediaCardSettingsSection /> : <MediaCardContentSection />}
    </EditFrame>
  )
}

function AuthorLine() {
  const { t } = useTranslation()
  const { card } = useCardEdit()
  const { state } = useCardValues()
  const { author, date } = card
  const isAnonymous = state.displaySocialHeaders === false
  const { full_name: name, picture } = author?.profile ?? {}
  if (!author) return <div className="edit-author" />
  return (
    <div className="edit-author">
      {isAnonymous ? <Avatar /> : <Avatar name={name} picture={picture} />}
      <p>
        {isAnonymous ? (
          postText('identity_hidden')(t)
        ) : (
          <Link to={`/u/${author._id}`} target="_blank">
            {name}
          </Link>
        )}
        <small>{isAnonymous ? postText('post_date_hidden')(t) : formatDate(date?.publish, 'ddd MMM DD YYYY')}</small>
      </p>
    </div>
  )
}
