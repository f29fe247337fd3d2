import { relative, resolve } from "node:path";
import { bundle, type CustomAtRules, type Visitor } from "lightningcss";
import type { Plugin } from "rolldown";
import { root } from "./paths.ts";

const version = (major: number) => major << 16;

/** The first browsers that understand ES2017. */
const targets = {
  chrome: version(58),
  android: version(58),
  firefox: version(53),
  safari: version(11),
  ios_saf: version(11),
};

const designWidth = 750;

/** `rpx` is the design unit of phone pages, as it is in the styles of components. */
const designUnits: Visitor<CustomAtRules> = {
  Token: {
    dimension({ unit, value }) {
      if (unit === "rpx")
        return { type: "length", value: { unit: "vw", value: (100 * value) / designWidth } };
    },
  },
};

interface StyleError extends Error {
  fileName: string;
  loc: { line: number; column: number };
}

/** A style sheet, with those that it imports, as the browsers that we serve understand it. */
export function compileStyles(file: string, { minify = true } = {}) {
  const { code, map } = naming(file, () =>
    inOneThread(() =>
      bundle({
        filename: file,
        minify,
        targets,
        visitor: designUnits,
        sourceMap: true,
        projectRoot: root,
      }),
    ),
  );
  const { sources }: { sources: string[] } = JSON.parse(String(map));
  return { code: String(code), map: String(map), inputs: sources.map((source) => resolve(root, source)) };
}

/**
 * With several threads, the compiler reads imported files side by side, and its map then takes them for each other.
 * It reads their number at its first call.
 */
function inOneThread<Result>(compile: () => Result) {
  const { RAYON_NUM_THREADS: number } = process.env;
  process.env.RAYON_NUM_THREADS = "1";
  try {
    return compile();
  } finally {
    if (number === undefined) delete process.env.RAYON_NUM_THREADS;
    else process.env.RAYON_NUM_THREADS = number;
  }
}

/** The compiler's own messages don't say which file, of the style sheet and those that it imports, they are about. */
function naming<Result>(file: string, compile: () => Result) {
  try {
    return compile();
  } catch (error) {
    const { message = String(error), fileName = file, loc } = error as Partial<StyleError>;
    const place = loc ? `:${loc.line}:${loc.column}` : "";
    throw new Error(`${relative(root, fileName)}${place}: ${message}`);
  }
}

/** `import css from "./x.css?inline"` gives the compiled style sheet as a string. */
export const inlineStyles: Plugin = {
  name: "inline-styles",
  load: {
    filter: { id: /\.css(\?inline)?$/ },
    handler(id) {
      const file = id.replace(/\?inline$/, "");
      if (file === id)
        throw new Error(
          `${relative(root, file)}: For its text, import it with "?inline" behind its name; to ship it with its module, give that a stylesBudget in published.ts.`,
        );
      const { code, inputs } = compileStyles(file);
      for (const input of inputs) this.addWatchFile(input);
      return { code: `export default ${JSON.stringify(code)}`, moduleType: "js" };
    },
  },
};
