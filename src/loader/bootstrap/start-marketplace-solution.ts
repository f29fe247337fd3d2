import { showNoticeIfBlank } from "../../shared/error-notice";
import { marketplaceSolution } from "./solutions";

/** Starts a page behind its combined files, which may have failed to bring the loader. */
export default function startMarketplaceSolution() {
  if (!window.rozadere) return showNoticeIfBlank();
  window.require!([marketplaceSolution], { error: showNoticeIfBlank, retry: "until there" });
}
