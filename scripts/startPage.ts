import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin } from 'vite'
import type { Deployment } from '../qv-core/config/chooseDeployment.ts'
import { withScriptPolicy } from './scriptPolicy.ts'

const PAGE = normalizePath(fileURLToPath(new URL('../index.html', import.meta.url)))

/** Replaces the placeholders in index.html. Fails if one is missing. */
const fillIn = (page: string, contents: Record<string, string>) =>
  Object.entries(contents).reduce((text, [placeholder, content]) => {
    if (!text.includes(placeholder)) throw new Error(`index.html doesn't contain ${placeholder}, which scripts/startPage.ts replaces.`)
    return text.replace(placeholder, () => content)
  }, page)

/** Adds to index.html what it needs before any code runs: the site's colours, and the URLs of the code for members' pages. */
export const startPage = (deployment: Deployment): Plugin => ({
  name: 'start-page',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle, filename }) {
      // Benchmarks and the component demo have their own pages.
      if (filename !== PAGE) return html
      const { theme, configName } = 'config' in deployment ? deployment.config.public : {}
      const files = Object.keys(bundle ?? {}).filter((name) => /^build\/(member|overlays|shared)-/.test(name))
      if (bundle && files.length === 0)
        throw new Error(
          'There are no chunks named member or shared, which scripts/startPage.ts preloads. Were they renamed in scripts/codeChunks.ts?',
        )
      // The quest edition starts with a sky instead of the bar and cards.
      const isSky = configName === 'tamberly-sfl'
      const page = fillIn(html, {
        'id="start"': isSky ? 'id="start" hidden' : 'id="start"',
        "[/* the code of members' pages */]": JSON.stringify(files.map((name) => `/${name}`)),
        'var(--start-primary)': theme?.primaryColor ?? '#0094f6',
        'var(--start-accent)': theme?.secondaryColor ?? '#7a0cff',
      })
      // In development there is no content security policy, because tools add scripts of their own.
      return bundle ? withScriptPolicy(page, deployment) : page
    },
  },
})
