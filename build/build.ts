// npm run build: writes every script, module and page to dist/, with dist/manifest.json to find them by.
import { mkdir, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import { Compiler } from "./compile.ts";
import { makeManifest, pageFile } from "./manifest.ts";
import { fileFor } from "./module-formats.ts";
import { readPages, renderPage } from "./pages.ts";
import { root } from "./paths.ts";
import { filesOf, readPublished } from "./published.ts";

const bytesPerKb = 1024;

/** Writes all that ships; gives its manifest, and a line for each file that is over its budget. */
export async function build(outputFolder = join(root, "dist")) {
  async function write(file: string, content: string) {
    const path = join(outputFolder, file);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, content);
  }

  const published = (await readPublished()).filter(({ isExample }) => !isExample);
  const pages = (await readPages()).filter(({ isExample }) => !isExample);
  const compiler = new Compiler();
  const built = await Promise.all(
    published.map(async (item) => ({ item, compiled: await compiler.compile(item, published) })),
  );
  const manifest = makeManifest(built, pages);

  await rm(outputFolder, { recursive: true, force: true });
  for (const { item, compiled } of built) {
    for (const { id, file } of filesOf(item)) {
      await write(file, fileFor(id, item, compiled.code));
      await write(`${file}.map`, compiled.map);
    }
  }
  for (const page of pages) await write(pageFile(page), renderPage(page, manifest));
  await write("manifest.json", `${JSON.stringify(manifest, null, 2)}\n`);
  await write("licenses.txt", await licenses());

  const overBudget = built.flatMap(({ item: { file, budget }, compiled: { compressed } }) => {
    const size = compressed / bytesPerKb;
    return size > budget ? `${file} is ${size.toFixed(2)} KB with gzip; its budget is ${budget} KB.` : [];
  });
  return { manifest, overBudget };
}

/** The licences of the libraries that stand in the built files. */
async function licenses() {
  const { dependencies } = JSON.parse(await readFile(join(root, "package.json"), "utf8"));
  const texts = Object.keys(dependencies).map(async (name) => {
    const folder = join(root, "node_modules", name);
    const file = (await readdir(folder)).find((file) => /^licen[cs]e/i.test(file));
    if (!file) throw new Error(`${name} has no licence file to ship with it.`);
    return `${name}\n\n${await readFile(join(folder, file), "utf8")}`;
  });
  return (await Promise.all(texts)).join("\n\n");
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  const { manifest, overBudget } = await build();
  const { scripts, modules, pages } = manifest;
  console.log(
    `Built ${scripts.length} scripts, ${modules.length} modules and ${pages.length} pages into dist/.`,
  );
  for (const line of overBudget) console.error(line);
  if (overBudget.length) process.exitCode = 1;
}
