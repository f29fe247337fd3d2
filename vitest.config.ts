import { playwright } from "@vitest/browser-playwright";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { BaseSequencer, type TestSpecification } from "vitest/node";
import { findLightBrowser } from "./build/find-browser.mjs";
import { inlinePrograms } from "./build/inline-programs.ts";
import { importsFor, releaseImports } from "./build/release-imports.ts";
import { yamlData } from "./build/yaml-data.ts";

const launchOptions = { executablePath: findLightBrowser() };

/** The page tests that take longest. Begun last, they would run while all other workers have nothing to do. */
const longest =
  /(channel-faults|every-page|passing|tradelyn|item-(faults|purchase|orders)|one-tap-sign-in|mall-bar|phone-pages)\.test\.ts$/;

class Order extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    // Where no earlier run has left its durations, Vitest begins with the largest files.
    const sorted = await super.sort(files);
    // Between two page tests, one that runs in Node would end the worker, and with it marketplace and browser.
    const placeOf = ({ project, moduleId }: TestSpecification) =>
      project.name === "node" ? 0 : longest.test(moduleId) ? 1 : 2;
    return sorted.sort((a, b) => placeOf(a) - placeOf(b));
  }
}

/** Tests of single files load no other script, so they need no build of it. */
const builtImports = importsFor("built", async (id) => `export const file = "${id}.js", integrity = "";`);

/** Each test file has a frame of its own. Without this, each frame asks anew for every module that it imports. */
const cachedModules: Plugin = {
  name: "cached-modules",
  apply: () => process.argv.includes("run"), // in watch mode, modules change
  configureServer({ middlewares }) {
    middlewares.use((_, response, next) => {
      const { setHeader } = response;
      response.setHeader = (name, value) =>
        setHeader.call(response, name, value === "no-cache" ? "max-age=3600" : value);
      next();
    });
  },
};

// Tests beside a source file run inside Chromium. Page tests drive whole pages from outside.
// All timeouts are meant for a busy machine: none of them is part of what a test asserts.
export default defineConfig({
  plugins: [yamlData, releaseImports(), builtImports, inlinePrograms, cachedModules],
  // Elements get only the attributes that they have on a page.
  oxc: { jsx: { development: false } },
  // All at once, so that a library found late does not reload the running tests.
  optimizeDeps: { include: ["jquery", "preact", "preact/hooks"] },
  test: {
    expect: { poll: { timeout: 20_000 } },
    testTimeout: 120_000,
    hookTimeout: 120_000,
    silent: "passed-only",
    sequence: { sequencer: Order },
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
          environment: "./test/support/worker-end.ts",
          // Files share their worker's marketplace and browser.
          isolate: false,
          include: ["test/**/*.test.ts"],
        },
      },
      {
        extends: true,
        test: {
          name: "node",
          include: ["{build,devserver,server-render}/**/*.test.ts"],
        },
      },
    ],
  },
});
