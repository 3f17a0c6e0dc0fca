/** Properties of a card type that server and client share. */
export interface CardFacts {
  /** Cards of this type hold other cards. */
  isContainer?: true
  /** Undefined: cards of this type appear in newsfeeds. "optIn": only if the card's own settings say so. */
  news?: 'optIn' | 'never'
  /** Part of the layout of its container. It is copied along when the container is used as a template. */
  isLayout?: true
  /** First segment of the URL path of its page, for types that have a page of their own. */
  page?: string
}

const container: CardFacts = { isContainer: true, news: 'never' }
/** System cards, and cards that are only shown as part of another card. */
const hidden: CardFacts = { news: 'never' }
/** Cards that aren't news by themselves, or that people mostly find on another page. */
const optInNews: CardFacts = { news: 'optIn' }
const layout: CardFacts = { ...optInNews, isLayout: true }

const CARD_FACTS: Record<string, CardFacts> = {
  library: container,
  shelf: container,
  book: container,
  chapter: container,
  platform: hidden,
  formspec: hidden,
  task: hidden,
  posting: hidden,
  channel: layout,
  dynamic: layout,
  postbox: layout,
  linktile: layout,
  votegallery: layout,
  header: layout,
  metachannel: { isLayout: true },
  map: optInNews,
  pledge: optInNews,
  story: optInNews,
  rainbow_road: { ...optInNews, page: 'r' },
  survey: { ...optInNews, page: 'survey' },
  creation: { ...optInNews, page: 'creation' },
  course: { page: 'course' },
}

export const getCardFacts = (type: string | null | undefined): CardFacts => CARD_FACTS[type ?? ''] ?? {}

export const getCardTypesWith = (matches: (facts: CardFacts) => unknown) =>
  Object.keys(CARD_FACTS).filter((type) => matches(CARD_FACTS[type]))

interface NewsSettings {
  displayInNewsfeed?: boolean | null
}

/** Whether a card appears in newsfeeds. Its own setting takes precedence over its chapter's. */
export function isNews(type: string | null | undefined, own: NewsSettings | null | undefined, chapter?: NewsSettings | null): boolean {
  const { news } = getCardFacts(type)
  const isShown = own?.displayInNewsfeed
  return news ? news !== 'never' && isShown === true : (isShown ?? chapter?.displayInNewsfeed) !== false
}
