import { createScreenFeed } from "../../../pagedata/api";
import { watchDeparture } from "../../../shared/departure";
import { reloadLostImages } from "../../../shared/lost-images";

/** How an older page asks for its screens. */
export function createPersistentRequests() {
  const departure = watchDeparture();
  window.addEventListener("online", reloadLostImages);
  const { untilThere } = createScreenFeed(() => {
    // A blank page has a notice of its own.
    if (!document.querySelector(".mui-mosaiko-module")) return undefined;
    return document.getElementById("recyclerview") ?? document.getElementById("root");
  });

  return {
    untilThere,
    /** What fails because the page is being left is asked for again if the visitor stays. */
    async unlessLeaving<Result>(ask: () => Promise<Result>): Promise<Result> {
      for (;;) {
        try {
          return await ask();
        } catch (error) {
          if (!departure.isUnderWay()) throw error;
          await departure.stay();
        }
      }
    },
  };
}
