import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { type ReactNode, useState } from 'react'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

interface LibraryGateProps {
  /** Defaults to the site's library. */
  libraryUrl?: string
  children: ReactNode
}

/** Shows the page once the site's library has loaded, or at once if the site has none. */
export function LibraryGate({ libraryUrl, children }: LibraryGateProps) {
  const url = libraryUrl ?? APP_CONFIG.public.defaultMembershipUrl
  const { data, error, refetch } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })
  // Once open, it stays open: a login refetches the library, which must not unmount the page.
  const [isOpen, setIsOpen] = useState(!url)
  if (data && !isOpen) setIsOpen(true)
  if (isOpen) return children
  return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator count={1} />
}
