import { defineConfig, mergeConfig } from 'vitest/config'
import vite from './vite.config.ts'

// Unit tests are next to the code they test. End-to-end tests use the running system in a real browser.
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
            // Generous timeouts, so that only a test that hangs fails, even on a busy machine.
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
            // Pages may be slow on a busy machine.
            testTimeout: 300_000,
            hookTimeout: 300_000,
            expect: { poll: { timeout: 60_000 } },
            // All end-to-end tests share one system and few cores, so they start after the unit tests.
            maxWorkers: 2,
            sequence: { groupOrder: 1 },
          },
        },
      ],
    },
  }),
)
