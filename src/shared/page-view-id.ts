import { randomUuid } from "./values/random-ids";

/** A new id for a page view; everything that the page asks for carries it. */
export const makePageViewId = () => `v1-${randomUuid()}-${Date.now()}`;
