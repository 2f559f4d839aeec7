import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: { include: ['src/**/*.test.ts', 'standin/**/*.test.ts'], testTimeout: 180_000 },
});
