import { defineConfig } from 'vitest/config';

// Tests that wait for a file loaded late need time on busy machines.
export default defineConfig({ test: { testTimeout: 20_000 } });
