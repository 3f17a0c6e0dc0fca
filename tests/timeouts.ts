import { vi } from 'vitest'

// Both functions wait for only a second by default, which is too short on a busy machine.
const TIMEOUT = 30_000

const { waitFor } = vi
vi.waitFor = (check, options = TIMEOUT) => waitFor(check, options)
if (typeof document !== 'undefined') (await import('@testing-library/react')).configure({ asyncUtilTimeout: TIMEOUT })
