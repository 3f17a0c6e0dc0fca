import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../../components/card/contentCard'
import { Newsfeed } from '../../components/feed/Newsfeed'
import { type ListState, PagedList } from '../../components/generic/PagedList'

export function PagedNewsfeed({ news }: { news: ListState<ContentCard> }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_section' })
  const empty = {
    declaration: t('declaration', 'Nothing new here yet'),
    instruction: t('instruction', 'Write the first post, or join a group and see what others are doing.'),
  }
  return (
    <PagedList list={news} empty={empty}>
      {(cards) => <Newsfeed cards={cards} showReferenceHeader />}
    </PagedList>
  )
}
