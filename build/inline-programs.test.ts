/*
 * Bundles a small program into an inline script through a shell module, evaluates that script and
 * compares what it returns. Both cases share one folder and one shell, so the second also shows
 * that a rewritten program replaces the cached one.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { inlinePrograms } from "./inline-programs.ts";
import { loadFresh } from "./load-fresh.ts";

const folder = await mkdtemp(join(tmpdir(), "program-"));
afterAll(() => rm(folder, { recursive: true }));

const shell = join(folder, "shell.ts");
await writeFile(shell, 'export { default as write } from "./program.ts?inline";');

test.each(["</script>", "<!-- <script>"])("a program can hold %s, and get it as data", async (text) => {
  // The second one replaces the first, as a developer's change does.
  await writeFile(
    join(folder, "program.ts"),
    `const own = ${JSON.stringify(text)};\nexport default (given: string[]) => [own, ...given];`,
  );
  const run = async () => {
    const { write } = await loadFresh<{ write(data: string[]): string }>(shell, [inlinePrograms]);
    // The array is one argument, the program's "given": its text comes back behind the program's
    // own copy, hence two equal entries.
    const script = write([text]);
    expect(script).not.toMatch(/<\/script|<!--/);
    // biome-ignore lint/security/noGlobalEval: a document runs it in the same way
    return globalThis.eval(script);
  };
  // Polling repeats a run that still returns the earlier text.
  await expect.poll(run).toEqual([text, text]);
});
