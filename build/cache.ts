import { createHash } from "node:crypto";
import { readdirSync, statSync } from "node:fs";
import { mkdir, readFile, rename, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { root } from "./paths.ts";

/** A result, and how the files that it was made of stood then. */
export interface CacheEntry<Result> {
  state: string;
  result: Result;
}

const folder = join(root, "node_modules", ".cache", "compiled");

// The build itself and the installed packages also decide on a result.
const tools = [
  join(root, "package-lock.json"),
  ...readdirSync(join(root, "build"))
    .filter((file) => !file.includes(".test."))
    .map((file) => join(root, "build", file)),
];

/** Tells one state of files from another: when each was changed last, and its size. */
const stateOf = (files: string[]) => [...tools, ...files].map(fileState).join();

/** Results are looked up by the hundred, and most are made of the same files. */
const seenStates = new Map<string, string | undefined>();
const stateLifeMs = 50;

function fileState(file: string) {
  if (!seenStates.size) setTimeout(() => seenStates.clear(), stateLifeMs).unref();
  if (!seenStates.has(file)) {
    const state = statSync(file, { throwIfNoEntry: false });
    seenStates.set(file, state && `${state.mtimeMs} ${state.size}`);
  }
  return seenStates.get(file);
}

/** The time of the newest change in a set of files; a missing file counts as changed now. */
function lastChange(files: string[]) {
  return Math.max(
    0,
    ...files.map((file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? Date.now()),
  );
}

interface MadeOfFiles {
  inputs: string[];
}

export const isCurrent = ({ result, state }: CacheEntry<MadeOfFiles>) => stateOf(result.inputs) === state;

/** Caches a result whose making began at `started`, also for other processes: tests run in many. */
export async function cacheResult<Result extends MadeOfFiles>(key: string, result: Result, started: number) {
  // A file that changed meanwhile may have been read before or after: such a result is never current.
  if (lastChange(result.inputs) >= started) return { result, state: "" };
  const entry = { result, state: stateOf(result.inputs) };
  await writeCache(key, entry);
  return entry;
}

async function writeCache<Result>(key: string, entry: CacheEntry<Result>) {
  const file = fileOf(key);
  const unfinished = `${file}.${process.pid}`;
  try {
    await mkdir(folder, { recursive: true });
    await writeFile(unfinished, JSON.stringify(entry));
    await rename(unfinished, file);
  } catch {
    // Where nothing can be written, the others compile for themselves.
  }
}

export async function readCache<Result>(key: string): Promise<CacheEntry<Result> | undefined> {
  try {
    return JSON.parse(await readFile(fileOf(key), "utf8"));
  } catch {
    return undefined;
  }
}

const fileOf = (key: string) => join(folder, `${createHash("md5").update(key).digest("hex")}.json`);
