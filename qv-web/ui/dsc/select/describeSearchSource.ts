import { getDefaultThumbImage } from '../image/defaultImages'

type Text = string | null

/** A group, person, card or tag as the search pickers find it. */
export interface SearchSource {
  __typename?: string
  _id: string
  type?: Text
  url?: Text
  label?: Text
  title?: Text
  prompt?: Text
  body?: Text
  description?: Text
  media?: { thumb?: Text } | null
  profile?: { full_name?: Text; short_bio?: Text; picture?: Text; coverPhoto?: Text } | null
  reference?: {
    href?: Text
    coverImage?: Text
    librarySource?: { title?: Text } | null
    shelfSource?: { title?: Text } | null
    bookSource?: { title?: Text } | null
    groupSource?: { profile?: { full_name?: Text; coverPhoto?: Text } | null } | null
  } | null
  children?: SearchSource[] | null
}

interface Description {
  title: string
  subLine?: string
  /** Named where there is a place for it: groups and people without one show their initials. */
  picture?: string | null
  book?: string
  group?: string
}

/** What a row says of the record it stands for. */
export function describeSearchSource(source: SearchSource, otherTitle = ''): Description {
  const { profile, reference } = source
  const name = profile?.full_name ?? ''
  switch (source.__typename ?? source.type) {
    case 'Group':
      return { title: name, subLine: profile?.short_bio ?? '', picture: profile?.picture }
    case 'User':
      return { title: name, subLine: profile?.short_bio ?? '', picture: profile?.picture }
    case 'Tag':
      return { title: source.label ? `#${source.label}` : '-' }
    case 'ContentCard': {
      const title = source.title ?? ''
      const isChapter = source.type === 'chapter'
      return {
        title,
        subLine: (isChapter && source.prompt) || source.body || source.description?.slice(0, 30) || '',
        picture: source.media?.thumb || reference?.coverImage || getDefaultThumbImage(title),
        book: (isChapter && reference?.bookSource?.title) || undefined,
        group: ((isChapter || source.type === 'book') && reference?.groupSource?.profile?.full_name) || undefined,
      }
    }
    default:
      return { title: otherTitle }
  }
}
