import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import type { Deployment } from '../qv-core/config/chooseDeployment.ts'
import { withScriptPolicy } from './scriptPolicy.ts'

/** A browser that knows this hint compiles the whole file while it comes, and not each function when it is first called. */
const COMPILE_HINT = '//# allFunctionsCalledOnLoad\n'

const PAGE = fileURLToPath(new URL('../index.html', import.meta.url))

/** Fills in what the host page leaves open. Without its place it would be missing unseen. */
const fillIn = (page: string, contents: Record<string, string>) =>
  Object.entries(contents).reduce((text, [place, content]) => {
    if (!text.includes(place)) throw new Error(`index.html has no place ${place} for scripts/startPage.ts to fill in`)
    return text.replace(place, () => content)
  }, page)

/** Gives the host page what it needs before any code runs: the site's colours, and where the code of members' pages is. */
export const startPage = (deployment: Deployment): Plugin => ({
  name: 'start-page',
  generateBundle: {
    // The hint holds only at the very beginning, and Vite adds a line there.
    order: 'post',
    handler(_, bundle) {
      for (const piece of Object.values(bundle))
        if (piece.type === 'chunk' && /^build\/(first|member)-/.test(piece.fileName)) piece.code = COMPILE_HINT + piece.code
    },
  },
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle, filename }) {
      // Measurements and the kit have pages of their own.
      if (filename !== PAGE) return html
      const { theme, configName } = 'config' in deployment ? deployment.config.public : {}
      const files = Object.keys(bundle ?? {}).filter((name) => /^build\/(member|shared)-/.test(name))
      if (bundle && files.length === 0) throw new Error("scripts/startPage.ts doesn't find the code of members' pages")
      // The quest edition has a sky in place of bar and cards.
      const isSky = configName === 'tamberly-sfl'
      const page = fillIn(html, {
        'id="start"': isSky ? 'id="start" hidden' : 'id="start"',
        "[/* the code of members' pages */]": JSON.stringify(files.map((name) => `/${name}`)),
        'var(--start-primary)': theme?.primaryColor ?? '#0094f6',
        'var(--start-accent)': theme?.secondaryColor ?? '#7a0cff',
      })
      // While it is developed, tools put scripts of their own into it.
      return bundle ? withScriptPolicy(page, deployment) : page
    },
  },
})
