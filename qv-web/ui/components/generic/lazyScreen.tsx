import { type ComponentType, useEffect, useState } from 'react'

/** Selects the placeholders of screens whose code is still loading. */
export const PENDING_SCREEN = '[data-pending-screen]'

export class ChunkLoadError extends Error {}

/** When the user leaves a page, Firefox aborts its requests but still shows it for a moment. Report errors only after this delay, in ms. */
const UNLOAD_DELAY = 5000

/**
 * Lazy loading: a screen whose code is loaded on first use. It appears as soon as the code is there, while React's `lazy` would delay it
 * by up to 300 ms.
 */
export function lazyScreen<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  let loaded: ComponentType<Props> | undefined
  const loadScreen = async () => {
    loaded = (await load()).default
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called once, when its module loads.
  function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded)
    const [failure, setFailure] = useState<ChunkLoadError>()
    useEffect(() => {
      // Another instance may have loaded the code since this one was rendered.
      if (loaded) return setScreen(() => loaded)
      let delay = 0
      const leave = () => {
        delay = UNLOAD_DELAY
      }
      window.addEventListener('beforeunload', leave)
      const fail = (cause: unknown) => setFailure(new ChunkLoadError('The code of a screen failed to load', { cause }))
      loadScreen()
        .then(
          () => setScreen(() => loaded),
          (cause) => void setTimeout(fail, delay, cause),
        )
        .finally(() => window.removeEventListener('beforeunload', leave))
    }, [])
    if (failure) throw failure
    return Screen ? <Screen {...props} /> : <span hidden data-pending-screen />
  }
  /** Loads the code ahead of use. If that fails, it is tried again when the screen opens. */
  const preload = () => loadScreen().catch(() => {})
  return Object.assign(LazyScreen, { preload })
}

const preloadedScreens = new Set<() => Promise<void>>()

/**
 * A screen or card that members often see first. Their code shares one chunk (scripts/codeChunks.ts), so that the first page renders in one
 * go.
 */
export function preloadedScreen<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  const screen = lazyScreen(load)
  preloadedScreens.add(screen.preload)
  return screen
}

export async function preloadMemberScreens() {
  // One screen's code can register further screens, so they are loaded in turn.
  for (const preload of preloadedScreens) await preload()
}

/** Loads the code of the first page. If it is one of the preloaded screens, loads the others too. */
export async function preloadFirstPage({ preload }: { preload?(): Promise<void> }) {
  await preload?.()
  if (preload && preloadedScreens.has(preload)) await preloadMemberScreens()
}
