import { type ComponentType, useEffect, useState } from 'react'

/** Finds the places of screens whose code is still on its way. */
export const PENDING_SCREEN = '[data-pending-screen]'

/** The code of a screen didn't come. */
export class ChunkLoadError extends Error {}

/** Firefox breaks off what is on its way when somebody leaves the page, and he is still seen there for a moment. */
const UNLOAD_DELAY = 5000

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
    const [failure, setFailure] = useState<ChunkLoadError>()
    useEffect(() => {
      // The code may have come for another place since this one was drawn.
      if (loaded) return setScreen(() => loaded)
      let delay = 0
      const leave = () => {
        delay = UNLOAD_DELAY
      }
      window.addEventListener('beforeunload', leave)
      const fail = (cause: unknown) => setFailure(new ChunkLoadError('The code of a screen did not come', { cause }))
      bring()
        .then(
          () => setScreen(() => loaded),
          (cause) => void setTimeout(fail, delay, cause),
        )
        .finally(() => window.removeEventListener('beforeunload', leave))
    }, [])
    if (failure) throw failure
    return Screen ? <Screen {...props} /> : <span hidden data-pending-screen />
  }
  /** Brings the code before the screen is opened. What fails is tried again then. */
  const preload = () => bring().catch(() => {})
  return Object.assign(LazyScreen, { preload })
}

const preloadedScreens = new Set<() => Promise<void>>()

/**
 * A screen with which a member's visit begins. Its code lies in the members' piece (scripts/codeChunks.ts): where that is
 * here, the page is drawn in one go and not in five.
 */
export function preloadedScreen<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  const screen = lazyScreen(load)
  preloadedScreens.add(screen.preload)
  return screen
}

export async function preloadMemberScreens() {
  // The first brings the code that names the others.
  for (const preload of preloadedScreens) await preload()
}

/** A visitor who begins with one of them has the code of all. */
export async function preloadFirstPage({ preload }: { preload?(): Promise<void> }) {
  await preload?.()
  if (preload && preloadedScreens.has(preload)) await preloadMemberScreens()
}
