import { defineConfig, mergeConfig } from 'vitest/config'
import site from './vite.config.ts'

// Two projects: the unit tests beside the code, and the tests of the built game in a browser.
export default mergeConfig(
  site,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          // Some units play for minutes, which takes seconds on a busy computer.
          test: { name: 'unit', include: ['src/**/*.test.{ts,tsx}', 'world/**/*.test.ts'], environment: 'node', testTimeout: 120_000 },
        },
        {
          extends: true,
          test: {
            name: 'browser',
            include: ['test/browser/*.test.ts'],
            globalSetup: 'test/browser/serve.ts',
            testTimeout: 180_000,
            // More than three browsers at once would only take turns.
            maxWorkers: 3,
            // These tests play whole runs in a living town, where now and then somebody drives into the courier.
            retry: 1,
            hookTimeout: 180_000,
          },
        },
      ],
    },
  }),
)
