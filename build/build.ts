// npm run build: writes every script, module and page to dist/, with dist/manifest.json to find them by.
import { existsSync, realpathSync } from "node:fs";
import { mkdir, readdir, readFile, realpath, rename, rm, writeFile } from "node:fs/promises";
import { basename, dirname, join, sep } from "node:path";
import { pathToFileURL } from "node:url";
import { Compiler } from "./compile.ts";
import { messageOf } from "./error-message.ts";
import { makeManifest, pageFile, placeFiles, refuseCycles } from "./manifest.ts";
import { fileFor } from "./module-formats.ts";
import { readPages, renderPage } from "./pages.ts";
import { root } from "./paths.ts";
import { filesOf, readPublished } from "./published.ts";

const bytesPerKb = 1024;

/** Writes all that ships, and gives its manifest. Only a build without a fault takes the place of the one before. */
export async function build(outputFolder = join(root, "dist")) {
  const published = (await readPublished()).filter(({ isExample }) => !isExample);
  const pages = (await readPages()).filter(({ isExample }) => !isExample);
  const compiler = new Compiler();
  // Items compile side by side, and the first failure rejects the whole build while nothing has
  // been written yet.
  const built = await Promise.all(
    published.map(async (item) => ({ item, compiled: await compiler.compile(item, published) })),
  );
  const placed = placeFiles(built);
  const manifest = makeManifest(built, pages, placed);
  refuseCycles(manifest.modules);

  // The whole output is gathered in memory first, so a page that fails or a budget that is
  // exceeded stops the build before the disk changes.
  const files = new Map<string, string>();
  for (const { item, compiled } of built) {
    for (const { id, file } of filesOf(item)) {
      // Each file goes to its own path and to the one that `placeFiles` gave it. The set leaves a
      // single write where both are the same or no other was given.
      for (const path of new Set([file, placed.get(file) ?? file])) {
        files.set(path, fileFor(id, item, compiled.code));
        files.set(`${path}.map`, compiled.map);
      }
    }
  }
  for (const page of pages) files.set(pageFile(page), await renderPage(page, manifest));
  files.set("manifest.json", `${JSON.stringify(manifest, null, 2)}\n`);
  const sources = built.flatMap(({ compiled }) => compiled.bundled);
  files.set("licenses.txt", await licenses(sources));

  // A budget of 1.5 KB allows 1536 bytes, so 1537 are too many. All items over budget are
  // collected, and one error names them together.
  const overBudget = built.flatMap(({ item: { file, budget }, compiled: { compressed } }) => {
    const allowed = Math.floor(budget * bytesPerKb);
    return compressed > allowed
      ? `${file} has ${compressed} bytes with gzip; its budget of ${budget} KB in published.ts allows ${allowed}.`
      : [];
  });
  if (overBudget.length) throw new Error(overBudget.join("\n"));
  await replaceFolder(outputFolder, files);
  return manifest;
}

/** Writes the files beside the folder first, so that it is never half written. */
async function replaceFolder(given: string, files: Map<string, string>) {
  // A link to the folder that is served stays one.
  const folder = existsSync(given) ? await realpath(given) : given;
  // The process id keeps builds that run at the same time apart, and lets a later build tell
  // whether the owner of a leftover still runs.
  const [unfinished, before] = [`${folder}.${process.pid}.new`, `${folder}.${process.pid}.old`];
  try {
    for (const [file, content] of files) {
      const path = join(unfinished, file);
      await mkdir(dirname(path), { recursive: true });
      await writeFile(path, content);
    }
    // A folder that has files in it can't be replaced by a rename, so the old one has to step
    // aside first.
    if (existsSync(folder)) await rename(folder, before);
    await rename(unfinished, folder);
  } finally {
    // Applies when the second rename failed: the old folder must return before the lines below
    // delete what is left under its temporary name.
    if (!existsSync(folder) && existsSync(before)) await rename(before, folder);
    const rests = [unfinished, before, ...(await findAbandoned(folder))];
    for (const rest of rests) await rm(rest, { recursive: true, force: true });
  }
}

/** What builds that were stopped have left beside the folder. */
async function findAbandoned(folder: string) {
  const names = await readdir(dirname(folder)).catch(() => []);
  return names
    .filter((name) => {
      // `dist.4711.new` gives `dist` and `4711`. A name of another form gives undefined for both,
      // which never equals the folder's name, so it is kept.
      const [start, pid] = /^(.*)\.(\d+)\.(new|old)$/.exec(name)?.slice(1) ?? [];
      return start === basename(folder) && !isRunning(Number(pid));
    })
    .map((name) => join(dirname(folder), name));
}

function isRunning(pid: number) {
  try {
    // Signal 0 is not delivered; it just tests for the process, and `kill` throws when there is
    // none.
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

/** The licences of the libraries that stand in the built files. */
async function licenses(sources: string[]) {
  const { dependencies } = JSON.parse(await readFile(join(root, "package.json"), "utf8"));
  // The separator at the end keeps `preact` from also matching a folder such as `preact-extra`.
  const libraries = Object.keys(dependencies).filter((name) =>
    sources.some((file) => file.includes(join("node_modules", name, sep))),
  );
  const texts = libraries.map(async (name) => {
    const folder = join(root, "node_modules", name);
    const file = (await readdir(folder)).find((file) => /^licen[cs]e/i.test(file));
    if (!file) throw new Error(`${name} has no licence file to ship with it.`);
    return `${name}\n\n${await readFile(join(folder, file), "utf8")}`;
  });
  // `Promise.all` keeps the order of package.json, whichever file is read first.
  return (await Promise.all(texts)).join("\n\n");
}

// True when Node was started with this file, false when a test imports it. Node resolves links in
// `import.meta.url`, so the path from the command line must be resolved as well.
if (import.meta.url === pathToFileURL(realpathSync(process.argv[1] ?? ".")).href) {
  try {
    const { scripts, modules, pages } = await build();
    console.log(
      `Built ${scripts.length} scripts, ${modules.length} modules and ${pages.length} pages into dist/.`,
    );
  } catch (error) {
    console.error(`${messageOf(error)}\n\ndist/ stays as it was.`);
    // Setting the code instead of calling `exit` lets pending output finish.
    process.exitCode = 1;
  }
}
