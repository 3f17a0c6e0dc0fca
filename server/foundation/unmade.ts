import { APP_CONFIG } from 'qv-core/config/appConfig'
import { defaultGroupCode, rootRedirects } from 'qv-core/config/siteBranding'
import { cards, groups } from '../records'
import { settings } from '../settings'

const config = APP_CONFIG.public

/** What the client's configuration names and nobody has made yet, and how it is made. People come in without it. */
export function tellUnmade(): string[] {
  const sites = [new URL(settings.rootUrl).host, ...settings.hosts].map((host) => ({ host, isNative: false }))
  const codes = new Set(sites.flatMap((site) => defaultGroupCode(config, site) ?? []))
  const starts = new Set(sites.flatMap((site) => Object.values(rootRedirects(config, site))))
  const { main_quest_url: quest } = config
  return [
    ...[...codes]
      .filter((shortCode) => !groups.first({ shortCode }))
      .map(
        (code) =>
          `Newcomers join no group yet: this deployment names one with the code ${code}. Any group can be given it in its settings.`,
      ),
    ...[...starts]
      .filter((path) => path.startsWith('/g/') && !groups.get(path.slice(3)))
      .map((path) => `The start page ${path} is a group that isn't there. The deployment's file can name another one.`),
    ...(quest && !cards.first({ url: quest })
      ? [
          `The quest edition opens with a quest that isn't there yet. In the main edition, post a "Rainbow road" with the title "${quest}" in a channel that everybody can read.`,
        ]
      : []),
  ]
}
