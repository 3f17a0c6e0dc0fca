import type { GetTemplateChaptersQuery } from 'qv-core/graphql/card/generated/queries'
import { byRank } from '../../shelf/libraryCards'

type Books = GetTemplateChaptersQuery['booksFromShelf']
export type Section = NonNullable<NonNullable<Books>[number]['children']>[number]

/** What a template says of a section with a tag. */
const REQUIRED = 'Template-Required'
const NO_PROMPT = 'Template-No-Prompt'

const hasTag = ({ tags }: Pick<Section, 'tags'>, label: string) => Boolean(tags?.results?.some((tag) => tag.label === label))

/** The chapters of a group's directory with which its founders can do as they like. */
export function getSections(books: Books): Section[] {
  const directory = books?.find(({ subtype }) => subtype === 'DIRECTORY') ?? books?.[0]
  return byRank(directory?.children).filter((section) => !hasTag(section, REQUIRED))
}

export const hasOwnPrompt = (section: Section) => Boolean(section.prompt) && !hasTag(section, NO_PROMPT)
