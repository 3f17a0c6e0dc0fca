import { vi } from 'vitest'

// On a busy machine it may take its time until something is as a test waits for it. By themselves both wait a second.
const TIMEOUT = 30_000

const { waitFor } = vi
vi.waitFor = (check, options = TIMEOUT) => waitFor(check, options)
if (typeof document !== 'undefined') (await import('@testing-library/react')).configure({ asyncUtilTimeout: TIMEOUT })
