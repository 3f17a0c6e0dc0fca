import type { ContentCard } from './contentCard'

const day = (date: string) => `${date}T00:00:00.000Z`

/** A post as the API returns it, with the given changes. */
export const cardFixture = (changes: Record<string, unknown> = {}): ContentCard =>
  ({
    __typename: 'ContentCard',
    _id: 'card',
    url: 'card',
    vs: '1.0.2',
    type: 'text',
    title: null,
    body: null,
    media: null,
    links: null,
    aliases: [],
    commentCount: 0,
    ratings_sentiment_score: 0,
    date: { last_update: new Date(Date.now() - 2 * 3_600_000).toISOString(), publish: day('2025-04-12') },
    author: { _id: 'noor', type: 'normal', profile: { full_name: 'Noor Bakker', picture: null } },
    library_settings: { engagementTypes: ['heart', 'comment', 'share'], displaySocialHeaders: null },
    reference: {
      chapterSource: { title: 'Spring clean-up', url: 'spring', library_settings: { displaySocialHeaders: null } },
      bookSource: { url: 'news' },
      shelfSource: { url: 'river' },
      groupSource: { _id: 'river', profile: { full_name: 'River Commons' } },
    },
    ...changes,
  }) as unknown as ContentCard
