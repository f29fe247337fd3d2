// npm run build: writes every script, module and page to dist/, with dist/manifest.json to find them by.
import { mkdir, readFile, rm, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import { Compiler } from "./compile.ts";
import { describe, type Manifest } from "./manifest.ts";
import { readPages, renderPage } from "./pages.ts";
import { root } from "./paths.ts";
import { readPublished } from "./published.ts";

export const outputFolder = join(root, "dist");

export async function build() {
  const started = Date.now();
  const published = await readPublished();
  const compiler = new Compiler();
  await rm(outputFolder, { recursive: true, force: true });
  const manifest: Manifest = { scripts: [], modules: [] };
  const described = await Promise.all(
    published.map(async (item) => {
      const compiled = await compiler.compile(item, published);
      await write(item.file, compiled.code);
      return { kind: item.kind, item: describe(item, compiled) };
    }),
  );
  for (const { kind, item } of described) manifest[kind === "script" ? "scripts" : "modules"].push(item);
  await write("manifest.json", `${JSON.stringify(manifest, null, 2)}\n`);
  await write("licenses.txt", await licenses());
  const pages = await readPages();
  for (const page of pages) await write(`pages/${page.name}.html`, renderPage(page, manifest));
  const seconds = ((Date.now() - started) / 1000).toFixed(1);
  console.log(
    `Built ${manifest.scripts.length} scripts, ${manifest.modules.length} modules and ${pages.length} pages into dist/ in ${seconds} s.`,
  );
  return manifest;
}

/** The licences of the libraries that stand in the built files. */
async function licenses() {
  const { dependencies } = JSON.parse(await readFile(join(root, "package.json"), "utf8"));
  const texts = Object.keys(dependencies).map(async (name) => {
    const text = await readFile(join(root, "node_modules", name, "LICENSE"), "utf8");
    return `${name}\n\n${text}`;
  });
  return (await Promise.all(texts)).join("\n\n");
}

async function write(file: string, text: string) {
  const path = join(outputFolder, file);
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, text);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) await build();
