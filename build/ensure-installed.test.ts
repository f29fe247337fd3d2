/*
 * Runs the install script in a throwaway project, then holds this project's package list against
 * its own sources. The first test has npm leave out the packages for development and expects the
 * script to bring them back, twice in one folder. The second scans the imports of the server's
 * code.
 */
import { execFile } from "node:child_process";
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { cp, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { expect, onTestFinished, test } from "vitest";
import { root } from "./paths.ts";

test("installs the packages for development wherever npm has left them out", async () => {
  const home = await mkdtemp(join(tmpdir(), "install-"));
  onTestFinished(() => rm(home, { recursive: true }));
  // The script imports the browser finder, so it can't start without that file beside it.
  for (const file of ["ensure-installed.mjs", "find-browser.mjs"])
    await cp(join(root, "build", file), join(home, "build", file));
  // The copied folder doubles as the package "vitest", so npm needs no registry.
  await writeFile(join(home, "build/package.json"), '{ "version": "1.0.0" }');
  await writeFile(join(home, "package.json"), '{ "devDependencies": { "vitest": "file:build" } }');
  // This makes npm leave out development packages; the script's "--include=dev" overrules it.
  const env = { ...process.env, NODE_ENV: "production" };
  const run = (command: string) => promisify(execFile)(command, { cwd: home, env, shell: true });

  // The second time, the script has been there before.
  for (const time of ["first", "second"]) {
    await run("npm install --offline");
    expect(existsSync(join(home, "node_modules/vitest")), time).toBe(false);
    await run("node build/ensure-installed.mjs");
    expect(existsSync(join(home, "node_modules/vitest")), time).toBe(true);
  }
});

test("what builds and renders on a server is no package for development", () => {
  const { dependencies } = JSON.parse(readFileSync(join(root, "package.json"), "utf8"));
  // Names with a dot or colon don't match, which skips relative paths and "node:" modules.
  const imported = ["build", "server-render"].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: "utf8" })
      .filter((file) => /(?<!\.test)\.ts$/.test(file))
      .flatMap((file) => [...readFileSync(join(root, folder, file), "utf8").matchAll(/ from "([^.":]+)"/g)])
      .map(([, name]) => name!),
  );
  // No import has to name tsx, so it is added by hand.
  expect(["tsx", ...imported].filter((name) => !(name in dependencies))).toEqual([]);
});
