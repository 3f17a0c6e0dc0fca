import { type AliasOf, type ContentCard, isAliasItem } from '../card/contentCard'
import type { PostChapter } from '../composer/postChapter'

export interface PostboxChannel {
  chapter: PostChapter
  feedUrl: string | null | undefined
  prompt: string | null | undefined
}

type Item = NonNullable<AliasOf<'AliasItem'>['item']>

const isOpen = (item: Item | null | undefined): item is Item => Boolean(item && !item.isArchived && item.library_settings?.userCanPost)

/** The post box's channels in which the viewer may post. */
export const getPostboxChannels = ({ aliases }: Pick<ContentCard, 'aliases'>): PostboxChannel[] =>
  (aliases ?? [])
    .filter((alias) => alias !== null)
    .filter(isAliasItem)
    .flatMap(({ url, title, item }) => (isOpen(item) ? [{ chapter: item, feedUrl: url, prompt: title || item.prompt }] : []))
