import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ArrowLeftIcon, BookIcon } from '../../dsc/icons'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import { ContentCardView } from '../card/ContentCardView'
import { canUpdateField } from '../card/cardPermissions'
import type { ContentCard } from '../card/contentCard'
import { CreateChapter } from '../shelf/CreateChapter'
import type { VoteSettings } from '../voting/voteTypes'
import { ChapterBody } from './ChapterBody'
import './ChapterResources.css'
import { ResourceNavigator } from './ResourceNavigator'

interface ChapterResourcesProps {
  card: ContentCard
  voteSettings?: VoteSettings | null
}

/** The chapters of a post, and a button to add one. */
export default function ChapterResources({ card, voteSettings }: ChapterResourcesProps) {
  const { t } = useTranslation()
  const [selectedUrl, setSelectedUrl] = useState<string | null>()
  const resources = card.chapterChildren ?? []
  const selected = resources.find(({ url }) => url === selectedUrl)
  const close = () => setSelectedUrl(undefined)

  return (
    <div className="chapter-resources">
      {resources.map(({ _id, title, url }) => (
        <Button key={_id} size="small" variant="secondary" icon={<BookIcon size={16} />} onClick={() => setSelectedUrl(url)}>
          {title}
        </Button>
      ))}
      {card.loggedInUserCanEdit && canUpdateField(card, 'create_resource_card') && (
        <CreateChapter parent={card} placeholder="New Resource..." maxLength={100} minTemplates={0} />
      )}
      <Lightbox isMounted={Boolean(selected)} close={close}>
        {selected && (
          <div className="resource-page">
            <Button variant="quiet" icon={<ArrowLeftIcon />} onClick={close}>
              {t('common:back', 'Back')}
            </Button>
            {card.library_settings?.showResourceHeader !== false && (
              <ContentCardView
                card={card}
                chapterSettings={selected.library_settings}
                voteSettings={voteSettings}
                hideTopRightDropdown
                hideEngagement
                hideResources
              />
            )}
            <ResourceNavigator card={card} resources={resources} current={selected} onChoose={setSelectedUrl} />
            <ChapterBody chapter={selected} hideDelineator />
          </div>
        )}
      </Lightbox>
    </div>
  )
}
