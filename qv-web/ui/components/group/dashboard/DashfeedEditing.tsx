import { Lightbox } from '../../../dsc/overlay/Lightbox'
import type { ContentCard } from '../../card/contentCard'
import { UpdateCardContainer } from '../../card/screens'
import type { Group } from '../group'
import { NewPostContainer } from '../screens'
import type { Dashfeed } from './dashfeed'

interface DashfeedEditingProps {
  group: Group
  source: NonNullable<Dashfeed['source']>
  open?: 'settings' | 'postbox'
  close(): void
}

/** What an administrator opens over a dashboard: the box for a new post, and the settings. */
export function DashfeedEditing({ group, source, open, close }: DashfeedEditingProps) {
  const settings = source.library_settings
  return (
    <>
      <Lightbox isMounted={open === 'postbox'} close={close}>
        <div className="new-post-overlay-wrapper">
          <NewPostContainer
            group={group}
            chapter={source}
            feedUrl={source.url}
            allowedTypes={settings?.postTypes}
            displaySocialHeaders={settings?.displaySocialHeaders}
            prompt={source.prompt}
            showConfirmation
            closeModal={close}
          />
        </div>
      </Lightbox>
      <Lightbox isMounted={open === 'settings'} close={close} darkMode>
        <UpdateCardContainer card={source as ContentCard} close={close} />
      </Lightbox>
    </>
  )
}
