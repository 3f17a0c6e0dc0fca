import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { UpdateCardContainer } from '../../card/screens'
import { NewPostContainer } from '../../composer/screens'
import type { PostDestination } from '../../composer/useSubmitPost'
import type { DashfeedSelection } from './dashfeed'

interface DashfeedEditingProps extends Pick<PostDestination, 'updateCache'> {
  source: NonNullable<DashfeedSelection['source']>
  open?: 'settings' | 'postbox'
  close(): void
}

/** What an administrator opens over a dashboard: the box for a new post, and the settings. */
export const DashfeedEditing = ({ source, open, close, updateCache }: DashfeedEditingProps) => (
  <>
    <Lightbox isMounted={open === 'postbox'} close={close}>
      {(close) => (
        <div className="new-post-overlay-wrapper">
          <NewPostContainer chapter={source} prompt={source.prompt} updateCache={updateCache} showConfirmation closeModal={close} />
        </div>
      )}
    </Lightbox>
    <Lightbox isMounted={open === 'settings'} close={close} darkMode>
      {(close) => <UpdateCardContainer card={source} close={close} />}
    </Lightbox>
  </>
)
