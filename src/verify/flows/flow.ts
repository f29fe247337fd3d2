import type { PageConfig, RenderProps } from "../page/config";

/** Replaces the page by that of another configuration. */
export type RenderAnew = (config: PageConfig) => void;

/** What the page does for one action. */
export interface Flow {
  template(props: RenderProps): HTMLElement | undefined;
  /** Runs once the template is in the document. */
  render?(props: RenderProps, renderAnew: RenderAnew): void;
}
