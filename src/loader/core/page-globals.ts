import { loader } from "./loader";
import { page } from "./page";

const earlier = { require: page.require, define: page.define };

export function require(...request: Parameters<typeof loader.use>) {
  loader.use(...request);
}
require.config = (...settings: Parameters<typeof loader.config>) => {
  loader.config(...settings);
};
require.async = require;

export function define(...definition: any[]) {
  loader.add(...definition);
}
define.amd = {} as {} | null;

/** Lets libraries that look for `define.amd` install themselves on the page instead. */
export function noAMDFlag() {
  define.amd = null;
}

/** Gives back the `require` and `define` that the page had before. */
export function noConflict() {
  Object.assign(page, earlier);
}
