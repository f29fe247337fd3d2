import { dirname } from "node:path";
import { fileURLToPath } from "node:url";

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

/** Where published code is looked for. */
export const sourceFolders = ["src", "pages", "examples"];
