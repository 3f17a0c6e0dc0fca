import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { PencilIcon } from '../../../../dsc/icons'
import { Avatar } from '../../../../dsc/image/Avatar'
import { Lightbox } from '../../../../dsc/overlay/Lightbox'
import { useCardValues } from '../../../editing/useCardValues'
import type { CardEditState } from '../cardEditState'
import { postText } from '../texts'
import { ChangeAuthor } from './ChangeAuthor'
import './ChangeAuthor.css'

/** Shows the author of an article. Super admins can change it. */
export function AuthorInput() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.changeAuthor' })
  const { t: translate } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { state, handleUpdateState } = useCardValues()
  const [selected, setSelected] = useState(state.author)
  const [isOpen, setIsOpen] = useState(false)
  const isAnonymous = state.displaySocialHeaders === false
  const { full_name: name, picture } = (!isAnonymous && state.author?.profile) || {}
  const close = () => setIsOpen(false)
  return (
    <div className="author-input">
      <Avatar name={name} picture={picture} size={32} />
      <span>{isAnonymous ? postText('identity_hidden')(translate) : name}</span>
      {currentUser?.isUserSuperAdmin && (
        <IconButton size="small" label={t('change_author_title', 'Change Author')} onClick={() => setIsOpen(true)}>
          <PencilIcon size={16} />
        </IconButton>
      )}
      <Lightbox isMounted={isOpen} close={close} extraModalBodyClass="no-overflow-modal">
        <ChangeAuthor
          author={selected}
          select={(author) => setSelected(author as CardEditState['author'])}
          save={() => {
            handleUpdateState({ author: selected })
            close()
          }}
          close={close}
        />
      </Lightbox>
    </div>
  )
}
