import { showNoticeIfBlank } from "../../shared/error-notice";
import { requireUntilThere } from "./require-until-there";
import { marketplaceSolution } from "./solutions";

/** Starts a page behind its combined files, which may have failed to bring the loader. */
export default function startMarketplaceSolution() {
  if (window.rozadere) requireUntilThere(marketplaceSolution);
  else showNoticeIfBlank();
}
