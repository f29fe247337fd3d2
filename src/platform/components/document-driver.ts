import { removeUnclaimedChildren, setHydrating } from "./hydration";

/** What a page puts between the components and its document. */
export interface Driver {
  beforeRender?(options: { hydrate: boolean }): void;
  afterRender?(options: { container: Element; hydrate: boolean }): void;
}

export const documentDriver: Required<Driver> = {
  beforeRender({ hydrate }) {
    setHydrating(hydrate);
  },
  afterRender({ container, hydrate }) {
    setHydrating(false);
    if (hydrate) removeUnclaimedChildren(container);
  },
};
