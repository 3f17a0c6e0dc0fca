import { useApolloClient } from '@apollo/client/react'
import { LinkMetaData } from 'qv-core/graphql/card/generated/queries'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { addPictures, type LinkContent, type PictureContent } from './attachedContent'
import { AttachKind } from './attachKinds'
import { classifyLink, extractLinks } from './linkDetection'

const { ATTACH_IMAGE } = AttachKind

/** How long somebody has to pause before his links are looked at. */
const REST = 1000

interface LinkPreviewOptions {
  /** Where links are looked for; nothing while they aren't wanted. */
  text: string | undefined
  /** What a post may be. */
  types: readonly string[]
  attach(content: LinkContent | PictureContent): void
}

/** Attaches what the first link in a text leads to. A link that was taken away again, or that can't be read, isn't tried twice. */
export function useLinkPreview({ text, types, attach }: LinkPreviewOptions) {
  const client = useApolloClient()
  const tried = useRef<string>(undefined)
  const [{ isFetching, hasFailed }, setState] = useState({ isFetching: false, hasFailed: false })

  async function read(link: string, kind: NonNullable<ReturnType<typeof classifyLink>>) {
    setState({ isFetching: true, hasFailed: false })
    const answer = await client.query({ query: LinkMetaData, variables: { url: link } }).catch(() => undefined)
    const page = answer?.data?.linkMetaData
    const url = page?.url
    setState({ isFetching: false, hasFailed: !url })
    if (url) attach(kind === ATTACH_IMAGE ? addPictures(undefined, kind, [{ url }]) : { type: kind, data: { ...page, url } })
  }

  const detect = useEffectEvent((written: string) => {
    const [link] = extractLinks(written)
    if (link === tried.current) return
    tried.current = link
    const kind = link && classifyLink(link, types)
    if (kind) read(link, kind)
    else setState({ isFetching: false, hasFailed: false })
  })
  useEffect(() => {
    if (text === undefined) return
    const timer = setTimeout(() => detect(text), REST)
    return () => clearTimeout(timer)
  }, [text])

  return { isFetching, hasFailed }
}
