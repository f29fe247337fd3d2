import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findLightBrowser } from "./build/find-browser.mjs";
import { releaseImports } from "./build/release-imports.ts";
import { yamlData } from "./build/yaml-data.ts";

const launchOptions = { executablePath: findLightBrowser() };

// Tests beside a source file run inside Chromium. Page tests drive whole pages from outside.
// All timeouts are meant for a busy machine: none of them is part of what a test asserts.
export default defineConfig({
  plugins: [yamlData, releaseImports()],
  // Elements get only the attributes that they have on a page.
  oxc: { jsx: { development: false } },
  // All at once, so that a library found late does not reload the running tests.
  optimizeDeps: { include: ["jquery", "preact", "preact/hooks"] },
  test: {
    expect: { poll: { timeout: 20_000 } },
    testTimeout: 120_000,
    hookTimeout: 120_000,
    silent: "passed-only",
    // Vitest reads this one only here, not in a project.
    browser: { connectTimeout: 300_000 },
    projects: [
      {
        extends: true,
        test: {
          name: "files",
          include: ["{src,pages}/**/*.test.{ts,tsx}"],
          setupFiles: "test/support/forget-earlier-files.ts",
          browser: {
            enabled: true,
            provider: playwright({ launchOptions }),
            headless: true,
            screenshotFailures: false,
            instances: [{ browser: "chromium" }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: "pages",
          globalSetup: "test/support/compile-once.ts",
          // In CI, a page test that fails runs once more. Elsewhere it doesn't, so that races get noticed.
          retry: process.env.CI ? 1 : 0,
          include: ["test/**/*.test.ts", "build/**/*.test.ts", "devserver/**/*.test.ts"],
        },
      },
    ],
  },
});
