import { fileURLToPath } from 'node:url'

// The client's code comes in a few large pieces in place of hundreds of small ones, each of which would wait for its
// turn on a phone. What the first pages of a visitor need stays apart from what only members need.

const PIECES = {
  /** What every page stands on. */
  first: ['app/main.tsx'],
  login: ['ui/pages/login/LoginPage.tsx'],
  phone: ['ui/components/account/phone/PhoneInput.tsx'],
  /** What lies over every page, and comes after it. */
  overlays: ['app/Overlays.tsx'],
  signup: ['ui/pages/signup/SignupPage.tsx', 'ui/pages/join/JoinPage.tsx'],
  member: [
    'app/useLoadedUser.ts',
    'ui/components/navigation/MemberNavigation.tsx',
    'ui/components/navigation/PrimaryActionButton.tsx',
    'ui/components/feed/useEngagementSampling.ts',
    'ui/components/card/bodies/CoverCard.tsx',
    'ui/dsc/markdown/createMarkdownRenderer.ts',
    'ui/pages/home/HomePage.tsx',
    'ui/pages/group/GroupPage.tsx',
    'ui/pages/shelf/BookPage.tsx',
    'ui/pages/messages/MessagesPage.tsx',
  ],
}

interface Modules {
  getModuleInfo(id: string): { importedIds: readonly string[] } | null
}

const pathOf = (file: string) => fileURLToPath(new URL(`../qv-web/${file}`, import.meta.url))

/** The files and everything that they import, but not what they load later. */
function withImports(files: string[], modules: Modules) {
  const found = new Set<string>()
  const open = files.map(pathOf)
  for (let id = open.pop(); id !== undefined; id = open.pop()) {
    if (found.has(id)) continue
    found.add(id)
    open.push(...(modules.getModuleInfo(id)?.importedIds ?? []))
  }
  return found
}

let pieces: [name: string, modules: Set<string>][] | undefined

/** The first piece that needs the module; it has whatever the later ones share with it. */
function nameOf(id: string, modules: Modules) {
  pieces ??= Object.entries(PIECES).map(([name, files]) => [name, withImports(files, modules)])
  return pieces.find(([, needed]) => needed.has(id))?.[0] ?? null
}

export const codePieces = {
  strictExecutionOrder: true,
  codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: nameOf, debugName: 'pieces' }] },
}
