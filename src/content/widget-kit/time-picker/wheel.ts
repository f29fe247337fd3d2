/*
 * Draws one column of numbers and scrolls it so that the current value sits in a fixed row. A
 * click on a row or an arrow goes through choose(), which moves the strip and tells the owner,
 * while the owner itself calls moveTo(), which doesn't report back. Before render() there is no
 * strip, so moveTo() then just stores the value.
 */
import { element } from "../../../shared/markup";
import { transitionSupport } from "../transition";

const rowsAboveSelected = 2;
const animationMs = 300;
const labels = { hour: "小时", minute: "分钟" };

export const twoDigits = (value: number) => String(value).padStart(2, "0");

/** The values from 0 to `maxSize` on a strip that scrolls behind a viewport. */
export class Wheel {
  private strip?: JQuery;
  private rowHeight = 0;
  private copiesBefore = 0;

  constructor(
    private readonly role: keyof typeof labels,
    readonly maxSize: number,
    public current: number,
    private readonly onChoice: () => void,
  ) {}

  /** The picker must be in the page: the wheel measures its rows. */
  render(picker: JQuery) {
    const values = Array.from({ length: this.maxSize + 1 }, (_, value) => value);
    const strip = element(
      "div",
      { class: "picker-innercon" },
      ...values.map((value) => this.row(value, { "data-num": value })),
    );
    const viewport = element("div", { class: "picker-con" }, strip);
    const attributes = { class: "picker-wrap", "data-role": this.role };
    picker.append(element("div", attributes, this.button("up"), viewport, this.button("down")));

    // Copies of the last values above and of the first below make the wheel look endless.
    this.strip = jQuery(strip);
    this.rowHeight = this.strip.children().outerHeight() ?? 0;
    // A viewport of 150 and rows of 30 give 6 copies below and 7 above. If the rows measure 0,
    // dividing by Infinity leaves a count of 1.
    const copies = Math.floor(viewport.clientHeight / (this.rowHeight || Infinity)) + 1;
    const before = values.slice(-(copies + 1)).map((value) => this.row(value));
    this.copiesBefore = before.length;
    this.strip.prepend(before).append(values.slice(0, copies).map((value) => this.row(value)));
    this.strip.css(this.position());
    this.markCurrent();
  }

  moveTo(value: number) {
    this.current = value;
    this.markCurrent();
    // With CSS transitions, setting top is enough. Otherwise jQuery animates it, and stop() keeps
    // quick clicks from queueing.
    if (transitionSupport()) this.strip?.css(this.position());
    else this.strip?.stop().animate(this.position(), animationMs);
  }

  private choose(value: number) {
    if (value === this.current) return;
    this.moveTo(value);
    this.onChoice();
  }

  private position() {
    // With 7 copies before, value 9 and rows of 30, top is (2 - 7 - 9) * 30 = -420, which puts the
    // value two rows below the viewport's top.
    return { top: `${(rowsAboveSelected - this.copiesBefore - this.current) * this.rowHeight}px` };
  }

  private markCurrent() {
    // The copies carry no data-num, so the class lands on the real row alone.
    this.strip?.children().removeClass("current").filter(`[data-num="${this.current}"]`).addClass("current");
  }

  private row(value: number, attributes = {}) {
    return element("span", { ...attributes, onclick: () => this.choose(value) }, twoDigits(value));
  }

  private button(direction: "up" | "down") {
    const count = this.maxSize + 1;
    const isUp = direction === "up";
    const onclick = (event: Event) => {
      event.preventDefault();
      // Adding count keeps the remainder from going negative: up from hour 0 gives (0 - 1 + 24) %
      // 24 = 23, and down from 23 gives 0.
      this.choose((this.current + (isUp ? -1 : 1) + count) % count);
    };
    const label = `${isUp ? "减少" : "增加"}${labels[this.role]}`;
    return element(
      "a",
      { href: "#", class: `picker-btn ${direction} J_${direction}`, "aria-label": label, onclick },
      element("span", { class: "arrow" }),
      element("span", { class: "arrow-bg" }),
    );
  }
}
