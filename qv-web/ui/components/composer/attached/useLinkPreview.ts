import { useApolloClient } from '@apollo/client/react'
import { LinkMetaData, type LinkMetaDataQuery } from 'qv-core/graphql/card/generated/queries'
import { URL_REGEX } from 'qv-core/utilities/urlPattern'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { LinkContent } from './attachedContent'
import { classifyLink, extractLinks, parseTypedUrl } from './linkDetection'

/** How long somebody has to pause before his links are looked at. */
const DEBOUNCE = 1000
/** The same for an address that may not be whole: "publico.p". */
const LONG_DEBOUNCE = 2500

interface LinkPreviewOptions {
  /** Where links are looked for; nothing while they aren't wanted. */
  text: string | undefined
  /** The text is an address and nothing else. Then it counts, also when its page tells nothing. */
  isUrl?: boolean
  /** What a post may be. */
  types: readonly string[]
  attach(content: LinkContent): void
}

/** Attaches what the first link in a text leads to. A link that was taken away again, or that can't be read, isn't tried twice. */
export function useLinkPreview({ text, isUrl = false, types, attach }: LinkPreviewOptions) {
  const client = useApolloClient()
  const tried = useRef<string>(undefined)
  const [{ isFetching, hasFailed }, setState] = useState({ isFetching: false, hasFailed: false })
  const find = (written = '') => (isUrl ? parseTypedUrl(written) : extractLinks(written)[0])

  const take = useEffectEvent(
    (link: string, kind: NonNullable<ReturnType<typeof classifyLink>>, page: LinkMetaDataQuery['linkMetaData']) => {
      const data = page?.url ? { ...page, url: page.url } : isUrl ? { url: link, title: new URL(link).host } : undefined
      setState({ isFetching: false, hasFailed: !data })
      // Somebody may have written on meanwhile.
      if (!data || find(text) !== link) return
      attach({ type: kind, data })
    },
  )

  const detect = useEffectEvent(async (written: string) => {
    const link = find(written)
    if (link === tried.current && link) return
    tried.current = link
    const kind = link && classifyLink(link, types)
    setState({ isFetching: Boolean(kind), hasFailed: isUrl && !kind && written.trim() !== '' })
    if (!kind) return
    const answer = await client.query({ query: LinkMetaData, variables: { url: link } }).catch(() => undefined)
    take(link, kind, answer?.data?.linkMetaData)
  })
  useEffect(() => {
    if (text === undefined) return
    const timer = setTimeout(() => detect(text), isUrl && !URL_REGEX.test(text) ? LONG_DEBOUNCE : DEBOUNCE)
    return () => clearTimeout(timer)
  }, [text, isUrl])

  return { isFetching, hasFailed }
}
