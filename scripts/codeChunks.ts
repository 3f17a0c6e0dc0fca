import { fileURLToPath } from 'node:url'
import { normalizePath } from 'vite'

// Code splitting: bundles the client's code into a few large chunks, because a phone loads them faster than hundreds of small ones. Code
// for visitors' first pages is kept separate from code that only members need.

const CHUNKS = {
  /** Code that every page needs. */
  first: ['app/main.tsx'],
  login: ['ui/pages/login/LoginPage.tsx'],
  phone: ['ui/components/account/phone/phoneNumber.ts', 'ui/components/account/phone/SmsCodeStep.tsx'],
  mail: ['ui/components/account/login/EmailLoginForm.tsx'],
  /** Overlays, which are loaded after the page. The services are included because a dialog may need them after an update of the server. */
  overlays: [
    'app/Overlays.tsx',
    '../qv-core/services/payments/hostedPayments.ts',
    '../qv-core/services/places/maps.ts',
    '../qv-core/services/places/serverMaps.ts',
  ],
  signup: ['ui/pages/signup/SignupPage.tsx', 'ui/pages/join/JoinPage.tsx'],
  /** Prefetched for everyone. */
  classCode: ['ui/pages/questEdition/ClassCodeSignupPage.tsx'],
  member: [
    'app/useLoadedUser.ts',
    'ui/components/navigation/MemberNavigation.tsx',
    'ui/components/navigation/PrimaryActionButton.tsx',
    'ui/components/group/switcher/GroupNavigation.tsx',
    '../qv-core/client/deferCacheWrites.ts',
    '../qv-core/client/socketLink.ts',
    '../qv-core/services/wallet/openWallet.ts',
    'ui/components/feed/useEngagementSampling.ts',
    'ui/components/card/bodies/CoverCard.tsx',
    'ui/components/card/bodies/BlogItem.tsx',
    'ui/components/card/bodies/DynamicCard.tsx',
    'ui/components/card/bodies/EventItem.tsx',
    'ui/components/card/bodies/EventGroupItem.tsx',
    'ui/components/card/bodies/QuoteItem.tsx',
    'ui/components/card/bodies/ScholarCardBody.tsx',
    'ui/components/card/bodies/TileItem.tsx',
    'ui/components/pledge/PledgeItemsList.tsx',
    'ui/components/posting/MobilizationBody.tsx',
    'ui/dsc/markdown/createMarkdownRenderer.ts',
    'ui/pages/home/HomePage.tsx',
    'ui/pages/group/GroupPage.tsx',
    'ui/pages/shelf/BookPage.tsx',
    'ui/pages/messages/MessagesPage.tsx',
  ],
}

/**
 * If members need a module of one of these chunks, it is moved to another chunk. Otherwise members would load the whole login or sign-up.
 */
const SHARED_WITH_MEMBERS: Record<string, string> = { login: 'first', phone: 'first', mail: 'first', signup: 'shared', classCode: 'shared' }

/** Modules that the first pages don't need, although packages import them together with modules that they do need. */
const NOT_IN_FIRST_CHUNK = [
  'dsc/icons/icons.tsx',
  'react-i18next/dist/es/Trans.js',
  'react-i18next/dist/es/TransWithoutContext.js',
  'html-parse-stringify/',
  'void-elements/',
  '@apollo/client/react/hooks/useFragment.js',
  '@apollo/client/react/hooks/useMutation.js',
  '@apollo/client/react/hooks/useSubscription.js',
]

interface Modules {
  getModuleInfo(id: string): { importedIds: readonly string[] } | null
}

const pathOf = (file: string) => normalizePath(fileURLToPath(new URL(`../qv-web/${file}`, import.meta.url)))

/** The files with everything they import statically. */
function withImports(files: string[], modules: Modules) {
  const found = new Set<string>()
  const queue = files.map(pathOf)
  for (let id = queue.pop(); id !== undefined; id = queue.pop()) {
    if (found.has(id)) continue
    found.add(id)
    queue.push(...(modules.getModuleInfo(id)?.importedIds ?? []))
  }
  return found
}

type Chunks = [name: string, moduleIds: Set<string>][]

/**
 * Fails if a listed file no longer exists. Otherwise a file that was moved, here or in a package, would silently make the first page
 * larger.
 */
function ensureAllExist(chunks: Chunks, modules: Modules) {
  const ids = chunks.flatMap(([, moduleIds]) => [...moduleIds])
  const files = Object.values(CHUNKS).flat()
  const missing = [
    ...files.filter((file) => !modules.getModuleInfo(pathOf(file))),
    ...NOT_IN_FIRST_CHUNK.filter((part) => !ids.some((id) => id.includes(part))),
  ]
  if (missing.length > 0)
    throw new Error(
      `These files were moved or are no longer imported. Please update their names in scripts/codeChunks.ts: ${missing.join(', ')}`,
    )
}

function findChunks(modules: Modules): Chunks {
  // The server and the benchmarks are built with the same settings, but don't contain the client.
  if (!modules.getModuleInfo(pathOf('../index.html'))) return []
  const found: Chunks = Object.entries(CHUNKS).map(([name, files]) => [name, withImports(files, modules)])
  ensureAllExist(found, modules)
  return found
}

let chunks: Chunks | undefined

/** The name of the first chunk that needs the module. Later chunks import it from there. */
function nameOf(id: string, modules: Modules) {
  chunks ??= findChunks(modules)
  const names = chunks.filter(([, moduleIds]) => moduleIds.has(id)).map(([name]) => name)
  if (names.length > 0 && NOT_IN_FIRST_CHUNK.some((part) => id.includes(part))) return 'shared'
  const [name = null] = names
  // Most updates don't change any package. In chunks of their own, packages needn't be loaded again then.
  if ((name === 'first' || name === 'member') && id.includes('/node_modules/')) return `${name}-packages`
  return (names.includes('member') && SHARED_WITH_MEMBERS[name ?? '']) || name
}

export const codeChunks = {
  codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: nameOf, debugName: 'chunks' }] },
}
