import { type PullOptions, pullToRefresh } from ".";

/** Reloads the page when a visitor pulls it down. */
export default class PageRefresh {
  constructor({ threshold }: Pick<PullOptions, "threshold"> = {}) {
    pullToRefresh(document.body, { threshold, onRefresh: () => location.reload() });
  }
}
