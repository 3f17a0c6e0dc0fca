import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { logger } from './logger'
import { isNativePlatform } from './phoneShell'

const log = logger('onboardingTour')

interface TourUser {
  _id: string
  profile?: { full_name?: string | null; email?: string | null; phone?: string | null } | null
}

export const tourTraits = ({ profile }: TourUser, width: number) => ({
  name: profile?.full_name,
  email: profile?.email,
  phone: profile?.phone,
  version: getBrandedConfig().version,
  isNative: isNativePlatform(),
  deviceType: width > 991 ? 'desktop' : 'mobile',
  isTablet: width >= 479 && width <= 991,
  isDesktop: width > 991,
  isMobile: width < 479,
})

/** Tells the tour service who the user is, so that it can choose the right tour. */
export async function identifyOnboardingUser(user: TourUser) {
  const key = getBrandedConfig().userflow?.api_key
  if (!key) return
  try {
    const { default: tour } = await import('userflow.js')
    tour.init(key)
    await tour.identify(user._id, tourTraits(user, window.innerWidth))
  } catch (error) {
    log.error(error)
  }
}
