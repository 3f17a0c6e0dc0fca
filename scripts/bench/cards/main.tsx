import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { type CurrentUser, CurrentUserProvider, useCurrentUser } from '../../../qv-core/client/currentUser'
import { CardList } from '../../../qv-web/ui/components/card/CardList'
import { ContentCardView } from '../../../qv-web/ui/components/card/ContentCardView'
import { cardFixture } from '../../../qv-web/ui/components/card/cardFixture'
import { MarkdownProvider } from '../../../qv-web/ui/dsc/markdown/MarkdownProvider'
import { ModalStackProvider } from '../../../qv-web/ui/dsc/overlay/ModalStackProvider'
import { SidebarProvider } from '../../../qv-web/ui/dsc/sidebar/SidebarProvider'
import '../../../qv-web/ui/dsc/style/base.css'
import { useEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { BrowserRouter } from 'react-router'
import { ToastProvider } from '../../../qv-web/ui/dsc/toast/ToastProvider'

const SENTENCE = 'The *east* bank is done, and the [first kingfisher](https://example.org) of the year has come to look at it. '

const KINDS = [
  { type: 'text' },
  { type: 'image', media: { thumb: '/images/defaults/cover_images/CoverPhoto-7.jpg' } },
  {
    type: 'link',
    links: { title: 'Rivers', source: 'https://example.org' },
    media: { thumb: '/images/defaults/cover_images/CoverPhoto-9.jpg' },
  },
  { type: 'document', links: { title: 'minutes.pdf', source: 'https://example.org/minutes.pdf' } },
]

const cards = Array.from({ length: 1000 }, (_, index) =>
  cardFixture({ ...KINDS[index % 4], _id: `${index}`, title: `Post ${index}`, body: `${index}. ${SENTENCE.repeat(1 + (index % 9))}` }),
)

function Feed() {
  const { currentUser, setCurrentUser } = useCurrentUser()
  useEffect(() => setCurrentUser({ _id: 'anna' } as CurrentUser), [setCurrentUser])
  return currentUser && <CardList cards={cards}>{(card) => <ContentCardView card={card} showReferenceHeader />}</CardList>
}

createRoot(document.getElementById('root')!).render(
  <BrowserRouter>
    <ApolloProvider client={new ApolloClient({ cache: new InMemoryCache(), link: ApolloLink.empty() })}>
      <CurrentUserProvider>
        <ModalStackProvider>
          <ToastProvider>
            <SidebarProvider>
              <MarkdownProvider>
                <Feed />
              </MarkdownProvider>
            </SidebarProvider>
          </ToastProvider>
        </ModalStackProvider>
      </CurrentUserProvider>
    </ApolloProvider>
  </BrowserRouter>,
)
