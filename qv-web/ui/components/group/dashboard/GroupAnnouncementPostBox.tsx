import { useTranslation } from 'react-i18next'
import { Lightbox } from '../../../dsc/overlay/Lightbox'
import type { Group } from '../group'
import { NewPostContainer } from '../screens'

interface GroupAnnouncementPostBoxProps {
  group: Group
  isOpen: boolean
  close(): void
}

/** Where an administrator writes to everybody in the group. */
export function GroupAnnouncementPostBox({ group, isOpen, close }: GroupAnnouncementPostBoxProps) {
  const { t } = useTranslation()
  return (
    <Lightbox isMounted={isOpen} close={close}>
      <div className="new-post-overlay-wrapper">
        <NewPostContainer
          feedUrl={group.shelf?.url}
          group={group}
          formTitle="announcement"
          displaySocialHeaders
          showConfirmation
          closeModal={close}
          prompt={t(
            'common:imports.qvWeb.ui.components.generic.editScreen.sendAdminNotificationContainer.text_area_placeholder',
            'What should everybody know?',
          )}
        />
      </div>
    </Lightbox>
  )
}
