// The native engine has no page logger, so a link works out its SPM code from the engine's element tree.

export interface EngineNode {
  /** "a" for links. */
  type: string;
  /** "body" for the page's root. */
  role?: string;
  /** What the engine's modules know the element by. */
  ref?: string;
  attr: Record<string, string | undefined>;
  children?: EngineNode[];
  parentNode?: EngineNode | null;
  previousSibling?: EngineNode | null;
}

function closest(start: EngineNode | null | undefined, matches: (node: EngineNode) => unknown) {
  let node = start;
  while (node && !matches(node)) node = node.parentNode;
  return node;
}

// Comments and text have no attributes.
const spmOf = (node: EngineNode) => node.attr?.["data-spm"];

export function linkSpm(link: EngineNode) {
  const page = closest(link, ({ role }) => role === "body")?.children?.[0]?.attr?.["spm-id"] || "0.0";
  const block = closest(link.parentNode, spmOf);
  return `${page}.${block ? spmOf(block) : 0}.${linkPosition(link, block)}`;
}

function linkPosition(link: EngineNode, block: EngineNode | null | undefined) {
  const own = String(spmOf(link) ?? "");
  if (own.startsWith("d")) return own;
  if (own) console.warn('customized spmd should start with "d"');

  let position = 1;
  /** True once the walk has reached the link. */
  const countIn = ({ children = [] }: EngineNode): boolean =>
    children.some((child) => {
      if (child === link) return true;
      if (child.type !== "a") return !spmOf(child) && countIn(child);
      if (child.attr.xhref) position++;
      return countIn(child);
    });
  // A list cuts one module into several cells, which all carry its code.
  for (let cell = block; block && cell; cell = cell.previousSibling) {
    if (spmOf(cell) === spmOf(block)) countIn(cell);
  }
  return position;
}
