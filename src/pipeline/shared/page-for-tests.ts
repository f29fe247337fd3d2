import { onTestFinished } from "vitest";
import type { TubeError } from "../../platform/contracts/abilities";

/** The tube errors that are fired from now to the end of the test. */
export function collectTubeErrors() {
  const errors: TubeError[] = [];
  const collect = ({ detail }: WindowEventMap["pushTubeError"]) => errors.push(detail);
  window.addEventListener("pushTubeError", collect);
  onTestFinished(() => window.removeEventListener("pushTubeError", collect));
  return errors;
}

/** Gives the test's page another query until the test ends. */
export function setQuery(query: string) {
  const before = location.href;
  history.replaceState(null, "", `?${query}`);
  onTestFinished(() => history.replaceState(null, "", before));
}
