/** What the server and the screens both know of a kind of card. */
export interface CardFacts {
  /** It is there to hold others. */
  isContainer?: true
  /** Where posts are news, these are so only when they say it themselves, or never. */
  news?: 'optIn' | 'never'
  /** It arranges the place in which it lies, and comes along when somebody builds on that. */
  isLayout?: true
  /** The first word of its page's address, where it has one of its own. */
  page?: string
}

const container: CardFacts = { isContainer: true, news: 'never' }
/** Belongs to the system, or stands behind another card that shows it. */
const hidden: CardFacts = { news: 'never' }
/** Is no news by itself, or is met on a page of its own. */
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

export const getCardTypesWith = (isWanted: (facts: CardFacts) => unknown) =>
  Object.keys(CARD_FACTS).filter((type) => isWanted(CARD_FACTS[type]))

interface NewsSettings {
  displayInNewsfeed?: boolean | null
}

/** Whether a card is shown among the news. What it says itself holds over what its chapter says. */
export function isNews(type: string | null | undefined, own: NewsSettings | null | undefined, chapter?: NewsSettings | null): boolean {
  const { news } = getCardFacts(type)
  const isShown = own?.displayInNewsfeed
  return news ? news !== 'never' && isShown === true : (isShown ?? chapter?.displayInNewsfeed) !== false
}
