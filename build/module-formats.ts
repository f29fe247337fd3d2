import type { ModuleFormat, PublishedItem } from "./published.ts";

type Wrap = (id: string, dependencies: string[], body: string) => string;

const json = JSON.stringify;

// The body starts on the second line, which is what its source map is shifted by.
const formats: Record<ModuleFormat, Wrap> = {
  define: (id, dependencies, body) =>
    `define(${json(id)},${dependencies.length ? `${json(dependencies)},` : ""}function(require,exports,module){\n${body}\n});`,
  tessel: (id, dependencies, body) =>
    `TESSEL.add(${json(id)},function(){var module={exports:{}},exports=module.exports,require=function(id){return TESSEL.require(id)};\n${body}\nreturn module.exports},{requires:${json(dependencies)}});`,
};

/** CommonJS code as a module that registers itself. */
export const wrapModule = ({ id, format = "define" }: PublishedItem, dependencies: string[], body: string) =>
  formats[format](id, dependencies, body);

/**
 * The file of one of a module's ids. That of a further id holds the module too, since a seed that knows only that
 * id may not know the module's own package; both ids give the same instance.
 */
export function fileFor(id: string, item: PublishedItem, code: string) {
  if (id === item.id || id.endsWith(".css")) return code;
  return `${code}\n${wrapModule({ ...item, id }, [item.id], `module.exports=require(${json(item.id)});`)}`;
}
