import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getDomainBranding } from 'qv-core/config/brandedConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'

/** The logos and icons of the site's library. Undefined on white-label sites, whose branding has its own. */
export function useSitePictures() {
  const url = Object.keys(getDomainBranding()).length === 0 ? APP_CONFIG.public.defaultMembershipUrl : undefined
  const { data } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })
  return data?.cardByUrl?.media
}
