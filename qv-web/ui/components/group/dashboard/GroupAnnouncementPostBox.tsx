import { Lightbox } from '../../../dsc/overlay/Lightbox'
import type { Group } from '../group'
import { AnnouncementForm } from '../screens'

interface GroupAnnouncementPostBoxProps {
  group: Group
  isOpen: boolean
  close(): void
}

/** Where an administrator writes to everybody in the group. */
export const GroupAnnouncementPostBox = ({ group, isOpen, close }: GroupAnnouncementPostBoxProps) => (
  <Lightbox isMounted={isOpen} close={close}>
    <div className="new-post-overlay-wrapper">
      <AnnouncementForm cardUrl={group.shelf?.url ?? ''} close={close} />
    </div>
  </Lightbox>
)
