import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findBrowser } from "./build/find-browser.mjs";

const launchOptions = { executablePath: findBrowser() };

// Tests beside a source file run inside Chromium. Page tests drive whole pages from outside.
export default defineConfig({
  // Elements get only the attributes that they have on a page.
  oxc: { jsx: { development: false } },
  // All at once, so that a library found late does not reload the running tests.
  optimizeDeps: { include: ["preact", "preact/hooks"] },
  test: {
    // What is waited for may take its time on a busy machine.
    expect: { poll: { timeout: 20_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: "files",
          include: ["src/**/*.test.{ts,tsx}"],
          browser: {
            enabled: true,
            provider: playwright({ launchOptions }),
            headless: true,
            // A busy machine takes its time to open the browser.
            connectTimeout: 300_000,
            screenshotFailures: false,
            instances: [{ browser: "chromium" }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: "pages",
          globalSetup: "test/compile-once.ts",
          include: ["test/**/*.test.ts", "build/**/*.test.ts", "devserver/**/*.test.ts"],
          testTimeout: 30_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
