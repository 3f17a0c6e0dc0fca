import type { ContentCard } from '../card/contentCard'

type Settings = NonNullable<ContentCard['library_settings']>

/** The chapter that gets a post, with as much of it as its list has loaded. */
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

/** Whether nobody's name stands on the posts of a chapter. Where that is open, each author decides. */
export function hidesAuthors(chapter: PostChapter | null | undefined) {
  const shown = chapter?.library_settings?.displaySocialHeaders
  return shown !== null && !shown
}

/** Each author decides for himself whether his name is shown. */
export const canAuthorsHide = (chapter: PostChapter | null | undefined) => chapter?.library_settings?.displaySocialHeaders === null

/** Whether a post stands there without its author's name; `showsAuthor` is what he has chosen. */
export const isPostAnonymous = (chapter: PostChapter | null | undefined, showsAuthor: boolean | null | undefined) =>
  canAuthorsHide(chapter) ? showsAuthor === false : hidesAuthors(chapter)
