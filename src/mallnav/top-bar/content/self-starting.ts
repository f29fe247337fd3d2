import type { TopBar } from "../kernel";

/** Publishes a class whose instances start at once to those who wait, and then an instance to all later callers. */
export function publishStarted(bar: TopBar, name: string, start: () => void) {
  class Part {
    init = start;
    constructor() {
      start();
    }
  }
  bar.exports(name, Part);
  bar.set(name, { exports: new Part(), cbRender: "init" });
}
