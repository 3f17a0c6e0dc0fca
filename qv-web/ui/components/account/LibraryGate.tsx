import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { type ReactNode, useState } from 'react'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

interface LibraryGateProps {
  /** Without it, that of the site. */
  libraryUrl?: string
  failure: ReactNode
  children: ReactNode
}

/** Opens the page when the server has answered for the site's library. A site without one has no gate. */
export function LibraryGate({ libraryUrl, failure, children }: LibraryGateProps) {
  const url = libraryUrl ?? APP_CONFIG.public.defaultMembershipUrl
  const { data, error } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })
  // It stays open while a login has everything asked for again.
  const [isOpen, setIsOpen] = useState(!url)
  if (data && !isOpen) setIsOpen(true)
  if (isOpen) return children
  return error ? failure : <LoadingIndicator type="book" size="x-large" darkBackground />
}
