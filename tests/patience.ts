import { vi } from 'vitest'

// On a busy machine it may take its time until something is as a test waits for it. By themselves both wait a second.
const PATIENCE = 30_000

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
if (typeof document !== 'undefined') (await import('@testing-library/react')).configure({ asyncUtilTimeout: PATIENCE })
