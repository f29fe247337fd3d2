const focusable = "a, button, input, select, textarea, [tabindex]";

/** The row of pages in the DOM. Its nodes are the pages and, in a loop, a clone at each end. */
export class Row {
  readonly pageCount: number;
  readonly nodes: Element[];

  constructor(
    private element: HTMLElement,
    private isStill: boolean,
  ) {
    this.nodes = Array.from(element.children);
    this.pageCount = this.nodes.length;
    this.style({
      transitionProperty: "transform",
      transitionTimingFunction: "cubic-bezier(0,0,0.25,1)",
      willChange: "transform",
    });
    this.place(0, 0);
  }

  addClones() {
    const [first, last] = [this.nodes[0], this.nodes[this.pageCount - 1]];
    if (!first || !last) return;
    this.nodes.push(this.element.appendChild(clonePage(first)));
    this.nodes.unshift(this.element.insertBefore(clonePage(last), first));
  }

  /** 0 while the row is not displayed. */
  measureNode() {
    return this.element.scrollWidth / this.nodes.length;
  }

  /** How large the page's style sheets show it. */
  zoom() {
    let zoom = 1;
    for (let node: Element | null = this.element; node; node = node.parentElement)
      zoom *= Number(getComputedStyle(node).zoom) || 1;
    return zoom;
  }

  place(x: number, durationMs: number) {
    this.style({ transitionDuration: `${durationMs}ms`, transform: `translate3d(${x}px,0,0)` });
  }

  /** Makes the browser take up the last position, so that a transition in the same task starts from it. */
  flush() {
    this.element.getBoundingClientRect();
  }

  release() {
    this.style({ willChange: "auto" });
  }

  private style(style: Partial<CSSStyleDeclaration>) {
    if (!this.isStill) Object.assign(this.element.style, style);
  }
}

function clonePage(page: Element) {
  const clone = page.cloneNode(true) as Element;
  clone.setAttribute("cloned", "1");
  // Screen readers and the Tab key meet each page once.
  clone.setAttribute("aria-hidden", "true");
  for (const each of [clone, ...Array.from(clone.querySelectorAll("*"))]) {
    if (each.matches(focusable)) each.setAttribute("tabindex", "-1");
  }
  return clone;
}
