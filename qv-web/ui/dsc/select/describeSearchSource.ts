import { getDefaultThumbImage } from '../image/defaultImages'

type Text = string | null

interface GroupReference {
  groupSource?: { profile?: { full_name?: Text; coverPhoto?: Text } | null } | null
}

/** A group, person, card or tag that was found by a search field. */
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
    bookSource?: { title?: Text; reference?: GroupReference | null } | null
    groupSource?: GroupReference['groupSource']
  } | null
  children?: SearchSource[] | null
}

interface Description {
  title: string
  subLine?: string
  /** Null if there is no picture: groups and people show their initials. Undefined for types without pictures. */
  picture?: string | null
  book?: string
  group?: string
}

/** The title, description and picture of a search result. */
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
