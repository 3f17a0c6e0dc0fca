import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { type CurrentUser, CurrentUserProvider, useCurrentUser } from 'qv-core/client/currentUser'
import { type ReactNode, useEffect } from 'react'
import type { DesignSection } from '../../dsc/design/DesignPage'
import { Specimens } from '../../dsc/design/Specimen'
import { MarkdownProvider } from '../../dsc/markdown/MarkdownProvider'
import { SidebarProvider } from '../../dsc/sidebar/SidebarProvider'
import { ContentCardView, type ContentCardViewProps } from './ContentCardView'
import { cardFixture } from './cardFixture'

const picture = '/images/defaults/cover_images/CoverPhoto-7.jpg'
const otherPicture = '/images/defaults/cover_images/CoverPhoto-12.jpg'
const evening = {
  dates: [{ startDate: '2031-04-12T00:00:00.000Z', endDate: '2031-04-12T00:00:00.000Z' }],
  startTime: '2031-04-12T22:00:00.000Z',
  endTime: '2031-04-13T00:00:00.000Z',
  timeZone: { name: 'America/New_York' },
  eventLocationSettings: {
    type: 'in_person',
    venue: { name: 'The old mill', location: { formatted_address: 'Mill Lane 4, Green Valley' } },
  },
}
const tile = (title: string, changes: object = {}) => ({ __typename: 'AliasItem', type: 'chapter', url: title, title, ...changes })

const CARDS: Record<string, Partial<ContentCardViewProps> & { card: ReturnType<typeof cardFixture> }> = {
  'picture with text': {
    showReferenceHeader: true,
    card: cardFixture({
      type: 'image',
      title: 'We planted 212 alders today',
      body: 'The east bank is done. Thirty-four people, one very patient dog, and the first kingfisher of the year. Next Saturday we start on the old mill.',
      media: { thumb: picture },
      ratings_sentiment_score: 48,
      loggedInUserVotes: { sentiment: true },
      commentCount: 12,
      isBookmarked: true,
      tags: { results: [{ _id: '1', label: 'trees' }] },
    }),
  },
  'without a title': {
    card: cardFixture({
      body: 'Does anybody have the pH table from last autumn? I would like to compare it with what we measured on **Tuesday**.',
    }),
  },
  'without an author': {
    card: cardFixture({
      title: 'Water levels',
      body: 'A hand lower than last week.',
      library_settings: { displaySocialHeaders: false, engagementTypes: ['heart'] },
    }),
  },
  'lost picture': { card: cardFixture({ type: 'image', title: 'The mill in 1904', media: { thumb: '/files/gone.jpg' } }) },
  'picture alone': {
    card: cardFixture({
      type: 'image',
      media: { thumb: otherPicture },
      library_settings: { engagementTypes: [], displaySocialHeaders: false },
    }),
  },
  'several pictures': {
    card: cardFixture({
      type: 'image',
      body: 'Three from this morning.',
      aliases: [picture, otherPicture].map((url) => tile('', { url, type: 'alias_image' })),
    }),
  },
  link: {
    card: cardFixture({
      type: 'link',
      body: 'Worth an evening.',
      links: { title: 'How rivers remember their old beds', source: 'https://www.example.org/rivers?id=1' },
      media: { thumb: otherPicture },
    }),
  },
  document: {
    card: cardFixture({
      type: 'document',
      title: 'Minutes of March',
      links: { title: 'minutes-march.pdf', source: 'https://www.example.org/minutes.pdf' },
    }),
  },
  video: {
    card: cardFixture({
      type: 'video',
      links: { title: 'An otter comes home', source: 'https://youtu.be/abcdefghijk' },
      media: { thumb: picture },
    }),
  },
  'video that plays nowhere': { card: cardFixture({ type: 'video', links: { source: 'https://example.org/film' } }) },
  quote: { card: cardFixture({ type: 'quote', body: 'No one steps into the same river twice.' }) },
  research: {
    card: cardFixture({
      type: 'research',
      title: 'Alder roots and bank erosion',
      meta: {
        research: {
          publicationType: 'Article',
          category: 'Hydrology',
          journalName: 'River Studies',
          issue: '14/2',
          authors: ['I. Lopes', 'T. Ortega'],
          organization: 'Delft Institute',
          fileURL: 'https://example.org/alders.pdf',
          abstract: 'Banks with alders lose a third of the soil that bare banks lose.',
        },
      },
    }),
  },
  'event in another time zone': {
    card: cardFixture({ type: 'event', title: 'Bats above the water', eventOverviewDetails: evening, media: { thumb: picture } }),
  },
  'event without a date': { card: cardFixture({ type: 'event', title: 'A walk, some day', eventOverviewDetails: {} }) },
  blog: { card: cardFixture({ type: 'blog', title: 'A year on the east bank', body: 'It began with a **bucket**.' }) },
  course: {
    card: cardFixture({ type: 'course', title: 'Reading a river', courseItems: { ageGroup: [8, 12], materials: ['Boots', 'A jar'] } }),
  },
  'link tiles': {
    card: cardFixture({
      type: 'linktile',
      aliases: [tile('Before you dig'), tile('Reading a profile', { color: '#17864f' }), tile('Worms and friends')],
    }),
  },
  'link list': {
    card: cardFixture({
      type: 'linktile',
      title: 'Start here',
      aliases: [tile('Before you dig'), tile('Reading a profile')],
      library_settings: { defaultViewType: 'listview' },
    }),
  },
  header: { card: cardFixture({ type: 'header', title: 'What we agreed on' }) },
  map: { card: cardFixture({ type: 'map', title: 'Where we plant' }) },
  '100,000 characters': {
    card: cardFixture({ title: 'The whole log', body: 'Monday. The water is *low*, and the herons know it.\n\n'.repeat(2000) }),
  },
  'right to left': {
    card: cardFixture({ title: 'زرعنا اليوم مئتي شجرة', body: 'انتهينا من الضفة الشرقية. نبدأ السبت القادم عند الطاحونة القديمة.' }),
  },
  flagged: { card: cardFixture({ title: 'Cheap watches', defaultHidden: true }) },
  'hidden from others': { card: cardFixture({ title: 'Cheap watches', isHiddenByReports: true }) },
  'unknown kind': { card: cardFixture({ type: 'platform', title: 'Something new' }) },
  'hostile text': {
    card: cardFixture({
      title: '<img src=x onerror=alert(1)>',
      body: '<img src=x onerror=alert(1)> [press](javascript:alert(1)) <script>alert(1)</script> <b onclick="alert(1)">bold</b>',
    }),
  },
  stars: { card: cardFixture({ body: 'How good was the soup?', ratings_quality_score: 3.5 }), voteSettings: { QUALITY: { active: true } } },
  'row: text': { viewType: 'listview', card: cardFixture({ title: 'Minutes of a very long meeting that nobody wanted to end' }) },
  'row: event': {
    viewType: 'listview',
    card: cardFixture({ type: 'event', title: 'Bats above the water', eventOverviewDetails: evening }),
  },
  'row: link': {
    viewType: 'listview',
    card: cardFixture({ type: 'link', links: { title: 'How rivers remember their old beds', source: 'https://example.org' } }),
  },
}

const client = new ApolloClient({ cache: new InMemoryCache(), link: ApolloLink.empty() })

function SomebodyElse({ children }: { children: ReactNode }) {
  const { currentUser, setCurrentUser } = useCurrentUser()
  useEffect(() => setCurrentUser({ _id: 'anna' } as CurrentUser), [setCurrentUser])
  return currentUser && children
}

const Cards = () => (
  <ApolloProvider client={client}>
    <CurrentUserProvider>
      <SidebarProvider>
        <MarkdownProvider>
          <SomebodyElse>
            {Object.entries(CARDS).map(([name, props]) => (
              <Specimens key={name} title={name}>
                <div style={{ width: 'min(620px, 100%)' }}>
                  <ContentCardView {...props} />
                </div>
              </Specimens>
            ))}
          </SomebodyElse>
        </MarkdownProvider>
      </SidebarProvider>
    </CurrentUserProvider>
  </ApolloProvider>
)

export default { title: 'Cards', component: Cards } satisfies DesignSection
