import { type ComponentType, useEffect, useState } from 'react'

/** Finds the places of screens whose code is still on its way. */
export const ARRIVING = '[data-arriving]'

/** The code of a screen didn't come. */
export class CodeNotLoaded extends Error {}

/** Firefox breaks off what is on its way when somebody leaves the page, and he is still seen there for a moment. */
const LEAVING = 5000

/**
 * A screen whose code is loaded when it is first shown. Its place stays empty until then and is filled at once, where
 * React's own `lazy` would hold it back for a third of a second.
 */
export function lazyScreen<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  let loaded: ComponentType<Props> | undefined
  const bring = async () => {
    loaded = (await load()).default
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called once, when its module loads.
  function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded)
    const [failure, setFailure] = useState<CodeNotLoaded>()
    useEffect(() => {
      // The code may have come for another place since this one was drawn.
      if (loaded) return setScreen(() => loaded)
      let delay = 0
      const leave = () => {
        delay = LEAVING
      }
      window.addEventListener('beforeunload', leave)
      const fail = (cause: unknown) => setFailure(new CodeNotLoaded('The code of a screen did not come', { cause }))
      bring()
        .then(
          () => setScreen(() => loaded),
          (cause) => void setTimeout(fail, delay, cause),
        )
        .finally(() => window.removeEventListener('beforeunload', leave))
    }, [])
    if (failure) throw failure
    return Screen ? <Screen {...props} /> : <span hidden data-arriving />
  }
  /** Brings the code before the screen is opened. What fails is tried again then. */
  const prepare = () => bring().catch(() => {})
  return Object.assign(LazyScreen, { prepare })
}

const memberScreens = new Set<() => Promise<void>>()

/**
 * A screen with which a member's visit begins. Its code lies in the members' piece (scripts/codePieces.ts): where that is
 * here, the page is drawn in one go and not in five.
 */
export function memberScreen<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  const screen = lazyScreen(load)
  memberScreens.add(screen.prepare)
  return screen
}

export async function prepareMemberScreens() {
  // The first brings the code that names the others.
  for (const prepare of memberScreens) await prepare()
}

/** A visitor who begins with one of them has the code of all. */
export async function prepareFirstPage({ prepare }: { prepare?(): Promise<void> }) {
  await prepare?.()
  if (prepare && memberScreens.has(prepare)) await prepareMemberScreens()
}
