import type { App } from "../app/app";
import { onTap } from "../kit";

/** Counts which parts of the page visitors jump to. */
export default class TabStatistics {
  constructor(private app: App) {}

  start() {
    onTap(document.body, "[data-tab]", (_, { dataset }) => this.app.tabClickTkq(dataset.tab ?? ""));
  }

  sendTickora(id: string) {
    this.app.sendTickora(id);
  }
}
