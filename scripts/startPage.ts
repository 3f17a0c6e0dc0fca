import type { Plugin } from 'vite'
import type { Deployment } from '../qv-core/config/chooseDeployment.ts'

/** A browser that knows this hint compiles the whole file while it comes, and not each function when it is first called. */
const CALLED_AT_ONCE = '//# allFunctionsCalledOnLoad\n'

/** Gives the host page what it needs before any code runs: the site's colours, and where the code of members' pages is. */
export const startPage = (deployment: Deployment): Plugin => ({
  name: 'start-page',
  generateBundle: {
    // The hint holds only at the very beginning, and Vite adds a line there.
    order: 'post',
    handler(_, bundle) {
      for (const piece of Object.values(bundle))
        if (piece.type === 'chunk' && /^build\/(first|member)-/.test(piece.fileName)) piece.code = CALLED_AT_ONCE + piece.code
    },
  },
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
