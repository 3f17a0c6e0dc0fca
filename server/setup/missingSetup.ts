import { APP_CONFIG } from 'qv-core/config/appConfig'
import { defaultGroupCode, rootRedirects } from 'qv-core/config/siteBranding'
import { settings } from '../settings'
import { cards, groups } from '../store/records'

const config = APP_CONFIG.public

/** Explains which groups and quests the client's configuration expects, but which don't exist yet. The site also works without them. */
export function listMissingSetup(): string[] {
  const sites = [new URL(settings.rootUrl).host, ...settings.hosts].map((host) => ({ host, isNative: false }))
  const codes = new Set(sites.flatMap((site) => defaultGroupCode(config, site) ?? []))
  const startPages = new Set(sites.flatMap((site) => Object.values(rootRedirects(config, site))))
  const { main_quest_url: quest } = config
  return [
    ...[...codes]
      .filter((shortCode) => !groups.first({ shortCode }))
      .map(
        (code) =>
          `New accounts don't join a group yet: this deployment expects one with the code ${code}. You can set this code in the settings of any group.`,
      ),
    ...[...startPages]
      .filter((path) => path.startsWith('/g/') && !groups.get(path.slice(3)))
      .map((path) => `The start page ${path} is a group that doesn't exist. You can set another one in the deployment's file.`),
    ...(quest && !cards.first({ url: quest })
      ? [
          `The quest edition starts with a quest that doesn't exist yet. In the main edition, post a "Rainbow road" with the title "${quest}" in a channel that everybody can read.`,
        ]
      : []),
  ]
}
