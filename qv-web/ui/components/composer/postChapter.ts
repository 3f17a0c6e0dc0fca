import type { ContentCard } from '../card/contentCard'

type Settings = NonNullable<ContentCard['library_settings']>

/** The chapter that a post is written in, with the fields that its list has loaded. */
export interface PostChapter {
  _id: string
  url?: string | null
  title?: string | null
  prompt?: string | null
  showTitle?: boolean | null
  loggedInUserCanEdit?: boolean | null
  inheritSurveyAnswers?: boolean | null
  library_settings:
    | (Pick<Settings, 'displaySocialHeaders'> &
        Partial<Pick<Settings, 'postTypes' | 'displayInNewsfeed' | 'engagementTypes' | 'defaultViewType'>>)
    | null
    | undefined
  reference?: { groupSource?: { _id: string; settings?: { canMembersSuggestEdits?: boolean | null } | null } | null } | null
}

/** Whether all posts of a chapter are anonymous. If the setting is null, each author decides. */
export function hidesAuthors(chapter: PostChapter | null | undefined) {
  const shown = chapter?.library_settings?.displaySocialHeaders
  return shown !== null && !shown
}

/** Whether authors can choose to post anonymously. */
export const canAuthorsHide = (chapter: PostChapter | null | undefined) => chapter?.library_settings?.displaySocialHeaders === null

/** Whether a post is anonymous. `showsAuthor` is the author's own choice. */
export const isPostAnonymous = (chapter: PostChapter | null | undefined, showsAuthor: boolean | null | undefined) =>
  canAuthorsHide(chapter) ? showsAuthor === false : hidesAuthors(chapter)
