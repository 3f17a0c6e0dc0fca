import { logger } from './logger'

const log = logger('onboardingTour')

/** Tells the tour service who is here, so that it can show this person the right tour. */
export async function identifyToTour(apiKey: string, userId: string, traits: Record<string, string | boolean | null | undefined>) {
  try {
    const { default: tour } = await import('userflow.js')
    tour.init(apiKey)
    await tour.identify(userId, traits)
  } catch (error) {
    log.error(error)
  }
}
