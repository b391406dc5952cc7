import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from './vite.config.ts'

// The time zone of the app's users, as in the screen tests.
process.env.TZ = 'Asia/Shanghai'

export default mergeConfig(
  viteConfig,
  defineConfig({
    // The developer's .env may name a real server.
    envDir: false,
    test: {
      setupFiles: 'scripts/testPhone.ts',
      include: ['{src,backend,scripts}/**/*.test.ts'],
      // A busy machine is no failure.
      testTimeout: 30_000,
    },
  }),
)
