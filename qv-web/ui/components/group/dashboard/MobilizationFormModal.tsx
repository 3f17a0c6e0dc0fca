import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { CreatePostForm } from '../../composer/screens'
import { DISTINCT_CHANNELS, type DistinctChannelCard } from './distinctChannels'

interface MobilizationFormModalProps {
  groupId: string
  /** Absent while nothing is being made. */
  type?: DistinctChannelCard
  close(): void
}

/** The form for a card that goes into the group's channel for its kind. */
export const MobilizationFormModal = ({ groupId, type, close }: MobilizationFormModalProps) => (
  <Lightbox isMounted={type !== undefined} close={close}>
    {(close) =>
      type && (
        <CreatePostForm type={type} distinctChannelDestination={{ groupId, subtype: DISTINCT_CHANNELS[type] }} closeModalHandler={close} />
      )
    }
  </Lightbox>
)
