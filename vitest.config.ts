import { defineConfig, mergeConfig } from 'vitest/config'
import vite from './vite.config.ts'

// Units stand beside what they test; journeys drive the running system in a real browser.
export default mergeConfig(
  vite,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['**/*.test.{ts,tsx}'],
            exclude: ['node_modules', 'dist', 'tests'],
            // Only what never ends fails by the clock, however busy the machine is.
            testTimeout: 300_000,
            hookTimeout: 300_000,
            expect: { poll: { timeout: 30_000 } },
            setupFiles: 'tests/timeouts.ts',
          },
        },
        {
          extends: true,
          test: {
            name: 'e2e',
            include: ['tests/*.e2e.ts'],
            globalSetup: 'tests/runSystem.ts',
            // A page may take its time on a busy machine; a journey only says what comes in the end.
            testTimeout: 300_000,
            hookTimeout: 300_000,
            expect: { poll: { timeout: 60_000 } },
            // All journeys share one system and few cores, and start when the units have ended.
            maxWorkers: 2,
            sequence: { groupOrder: 1 },
          },
        },
      ],
    },
  }),
)
