import { defineConfig, mergeConfig } from 'vitest/config'
import vite from './vite.config.ts'

// Units stand beside what they test; journeys drive the running system in a real browser.
export default mergeConfig(
  vite,
  defineConfig({
    test: {
      projects: [
        { extends: true, test: { name: 'unit', include: ['**/*.test.{ts,tsx}'], exclude: ['node_modules', 'dist', 'tests'] } },
      ],
    },
  }),
)
