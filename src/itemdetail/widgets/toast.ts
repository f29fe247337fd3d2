import { element, fill, span } from "../kit";

const durationMs = 2500;

let instance: Toast | undefined;

/** A short message in the middle of the screen. A new one replaces it. */
export default class Toast {
  static getInstance() {
    instance ??= new Toast();
    return instance;
  }

  private region = document.body.appendChild(element("div", { class: "toast", role: "alert" }));
  private timer?: number;

  show(text: string) {
    fill(this.region, span("", text));
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => fill(this.region), durationMs);
  }
}
