import { useApolloClient } from '@apollo/client/react'
import { LinkMetaData, type LinkMetaDataQuery } from 'qv-core/graphql/card/generated/queries'
import { URL_REGEX } from 'qv-core/utilities/urlPattern'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { LinkContent } from './attachedContent'
import { classifyLink, extractLinks, parseTypedUrl } from './linkDetection'

/** Links are looked up after a pause in typing, in ms. */
const DEBOUNCE = 1000
/** The delay for a URL field whose content may be incomplete: "publico.p". */
const LONG_DEBOUNCE = 2500

interface LinkPreviewOptions {
  /** The text to search for links; undefined to stop looking. */
  text: string | undefined
  /** The text is a single URL. It is then attached even if the page has no metadata. */
  isUrl?: boolean
  /** The allowed types of posts. */
  types: readonly string[]
  attach(content: LinkContent): void
}

/** Attaches a preview of the first link in a text. If the preview is removed or fails to load, it isn't tried again for this link. */
export function useLinkPreview({ text, isUrl = false, types, attach }: LinkPreviewOptions) {
  const client = useApolloClient()
  const lastLink = useRef<string>(undefined)
  const [{ isFetching, hasFailed }, setState] = useState({ isFetching: false, hasFailed: false })
  const findLink = (searchedText = '') => (isUrl ? parseTypedUrl(searchedText) : extractLinks(searchedText)[0])

  const attachPage = useEffectEvent(
    (link: string, kind: NonNullable<ReturnType<typeof classifyLink>>, page: LinkMetaDataQuery['linkMetaData']) => {
      const data = page?.url ? { ...page, url: page.url } : isUrl ? { url: link, title: new URL(link).host } : undefined
      setState({ isFetching: false, hasFailed: !data })
      // The text may have changed in the meantime.
      if (!data || findLink(text) !== link) return
      attach({ type: kind, data, link })
    },
  )

  const lookUpLink = useEffectEvent(async (searchedText: string) => {
    const link = findLink(searchedText)
    if (link === lastLink.current && link) return
    lastLink.current = link
    const kind = link && classifyLink(link, types)
    setState({ isFetching: Boolean(kind), hasFailed: isUrl && !kind && searchedText.trim() !== '' })
    if (!kind) return
    const result = await client.query({ query: LinkMetaData, variables: { url: link } }).catch(() => undefined)
    attachPage(link, kind, result?.data?.linkMetaData)
  })
  useEffect(() => {
    if (text === undefined) return
    const timer = setTimeout(() => lookUpLink(text), isUrl && !URL_REGEX.test(text) ? LONG_DEBOUNCE : DEBOUNCE)
    return () => clearTimeout(timer)
  }, [text, isUrl])

  return { isFetching, hasFailed }
}
