import type { Plugin } from 'vite'
import type { Deployment } from '../qv-core/config/chooseDeployment.ts'

/** Gives the host page what it needs before any code runs: the site's colours, and where the code of members' pages is. */
export const startPage = (deployment: Deployment): Plugin => ({
  name: 'start-page',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      const { theme, configName } = 'config' in deployment ? deployment.config.public : {}
      const files = Object.keys(bundle ?? {}).filter((name) => /^build\/(member|shared)-/.test(name))
      // The quest edition has a sky in place of bar and cards.
      const isSky = configName === 'tamberly-sfl'
      return html
        .replace('id="start"', isSky ? 'id="start" hidden' : 'id="start"')
        .replace("[/* the code of members' pages */]", () => JSON.stringify(files.map((name) => `/${name}`)))
        .replace('var(--start-primary)', theme?.primaryColor ?? '#0094f6')
        .replace('var(--start-accent)', theme?.secondaryColor ?? '#7a0cff')
    },
  },
})
