import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import type { SearchSource } from '../../../../dsc/select/describeSearchSource'
import { CARD_CHAPTER } from '../../cardTypes'

/** A channel into which a postbox leads; its title asks for a post there. */
export interface Prompt extends AliasItemInput {
  item?: Pick<SearchSource, 'title' | 'prompt'> | null
}

export const getPromptOf = (chapter: SearchSource): Prompt => ({ url: chapter.url, type: CARD_CHAPTER, title: '', item: chapter })

/** What changes with the prompts: a postbox with one of them is called like it. */
export function withPrompts(aliases: Prompt[], title: string | null | undefined) {
  const [first] = aliases
  const ownText = first?.title || first?.item?.prompt
  return { aliases, title: aliases.length === 1 ? ownText : title || ownText }
}
