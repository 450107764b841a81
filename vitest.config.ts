import { defineConfig, mergeConfig } from 'vitest/config'
import site from './vite.config.ts'

// Two runs: the units beside the code, and the built game in a browser.
export default mergeConfig(
  site,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          // Minutes of play take seconds on a busy computer.
          test: { name: 'unit', include: ['src/**/*.test.{ts,tsx}', 'world/**/*.test.ts'], environment: 'node', testTimeout: 30_000 },
        },
        {
          extends: true,
          test: {
            name: 'browser',
            include: ['test/browser/*.test.ts'],
            globalSetup: 'test/browser/serve.ts',
            testTimeout: 180_000,
            // More browsers at once take turns, and are no faster.
            maxWorkers: 3,
            // Whole runs are played there, and in a living town now and then somebody drives into the courier.
            retry: 1,
            hookTimeout: 60_000,
          },
        },
      ],
    },
  }),
)
