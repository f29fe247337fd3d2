export interface BlankRules {
  /** The deepest layer whose children are looked at. */
  maxDepth?: number;
  /** A page without text, images or controls needs this many elements. */
  minElements?: number;
  minTextLength?: number;
  /** Placeholders: a page that shows nothing but one of these is blank. */
  keyNoteText?: string[];
}

/** The collector's codes for `w_fp`. */
export const blankTypes = { notBlank: -1, noContent: 101, placeholder: 102, noRoot: 103, shortText: 105 };

const defaultMaxDepth = 8;
const defaultMinElements = 10;
const undrawnTags = ["STYLE", "SCRIPT", "LINK"];
const visibleKinds = ["VIDEO", "IMG", "BUTTON", "TEXTAREA", "SELECT", "IFRAME", "CANVAS", "svg"];

/** What was seen of a page without text. */
interface Walk {
  deepestLayer: number;
  hasAtLeastOneVisibleNode: boolean;
  totalElements: number;
  domDSL: { tag: string; layer: number; cls: string | null; isEmpty: boolean }[];
}

/** Does the root show anything? Its text decides; without text, its elements. */
export function judgeBlankness(root: HTMLElement | null | undefined, rules: BlankRules) {
  const walk: Walk = { deepestLayer: 0, hasAtLeastOneVisibleNode: false, totalElements: 0, domDSL: [] };
  return { type: root ? judgeRoot(root, rules, walk) : blankTypes.noRoot, ...walk };
}

function judgeRoot(root: HTMLElement, rules: BlankRules, walk: Walk) {
  const { maxDepth, minElements, minTextLength = 0, keyNoteText } = rules;
  // biome-ignore lint/performance/useDomNodeTextContent: only what is rendered counts
  const text = root.innerText?.trim();
  if (text) {
    if (text.length < minTextLength) return blankTypes.shortText;
    return keyNoteText?.includes(text) ? blankTypes.placeholder : blankTypes.notBlank;
  }
  const children = Array.from(root.children).filter(({ tagName }) => !undrawnTags.includes(tagName));
  visit(children, 1, maxDepth || defaultMaxDepth, walk);
  const hasContent =
    walk.hasAtLeastOneVisibleNode || walk.totalElements >= (minElements || defaultMinElements);
  return hasContent ? blankTypes.notBlank : blankTypes.noContent;
}

function visit(elements: Iterable<Element>, layer: number, maxDepth: number, walk: Walk) {
  for (const element of elements) {
    if (walk.hasAtLeastOneVisibleNode) return;
    const isEmpty = isHiddenInline(element);
    walk.domDSL.push({ tag: element.tagName, layer, cls: element.getAttribute("class"), isEmpty });
    walk.deepestLayer = Math.max(walk.deepestLayer, layer);
    if (isEmpty) continue;
    walk.totalElements++;
    if (visibleKinds.includes(element.nodeName)) walk.hasAtLeastOneVisibleNode = true;
    else if (layer <= maxDepth) visit(element.children, layer + 1, maxDepth, walk);
  }
}

function isHiddenInline({ style, type }: Element & { style?: CSSStyleDeclaration; type?: unknown }) {
  const { display, visibility, width = "", height = "", opacity = "" } = style ?? {};
  return (
    display === "none" ||
    visibility === "hidden" ||
    visibility === "collapse" ||
    [width, height, opacity].some((value) => Number.parseFloat(value) === 0) ||
    type === "hidden"
  );
}
