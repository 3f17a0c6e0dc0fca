import type { GetTemplateChaptersQuery } from 'qv-core/graphql/card/generated/queries'
import { REQUIRED_SECTION, SECTION_WITHOUT_PROMPT } from 'qv-core/rules/templateTags'
import { sortByRank } from '../../shelf/libraryCards'

type Books = GetTemplateChaptersQuery['booksFromShelf']
export type Section = NonNullable<NonNullable<Books>[number]['children']>[number]

const hasTag = ({ tags }: Pick<Section, 'tags'>, label: string) => Boolean(tags?.results?.some((tag) => tag.label === label))

/** The chapters of a group's directory that its creators can change or leave out. */
export function getSections(books: Books): Section[] {
  const directory = books?.find(({ subtype }) => subtype === 'DIRECTORY') ?? books?.[0]
  return sortByRank(directory?.children).filter((section) => !hasTag(section, REQUIRED_SECTION))
}

export const hasOwnPrompt = (section: Section) => Boolean(section.prompt) && !hasTag(section, SECTION_WITHOUT_PROMPT)
