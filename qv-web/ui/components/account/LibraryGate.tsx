import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { type ReactNode, useState } from 'react'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

interface LibraryGateProps {
  /** Without it, that of the site. */
  libraryUrl?: string
  children: ReactNode
}

/** Opens the page when the server has answered for the site's library. A site without one has no gate. */
export function LibraryGate({ libraryUrl, children }: LibraryGateProps) {
  const url = libraryUrl ?? APP_CONFIG.public.defaultMembershipUrl
  const { data, error, refetch } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })
  // It stays open while a login has everything asked for again.
  const [isOpen, setIsOpen] = useState(!url)
  if (data && !isOpen) setIsOpen(true)
  if (isOpen) return children
  return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator count={1} />
}
