import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { AnnouncementForm } from '../../composer/screens'
import type { Group } from '../group'

interface GroupAnnouncementPostBoxProps {
  group: Group
  isOpen: boolean
  close(): void
}

/** Where an administrator writes to everybody in the group. */
export const GroupAnnouncementPostBox = ({ group, isOpen, close }: GroupAnnouncementPostBoxProps) => (
  <Lightbox isMounted={isOpen} close={close}>
    {(close) => (
      <div className="new-post-overlay-wrapper">
        <AnnouncementForm cardUrl={group.shelf?.url ?? ''} close={close} />
      </div>
    )}
  </Lightbox>
)
