/**
 * Makes the first match of a selector stick to the top; init replaces its whole inline style.
 */
export default class StickyTabs {
  constructor(private selector: string) {}

  init() {
    document.querySelector(this.selector)?.setAttribute("style", "position:sticky;top:0;z-index:5");
  }
}
