import { watchLine } from "../../../shared/async/line-return";
import { watchDeparture } from "../../../shared/departure";
import { reloadLostImages } from "../../../shared/lost-images";
import { createPageEnd } from "../../../shared/page-end";

type Ask<Result> = () => Promise<Result>;

/** A request that takes longer is announced at the page's end. */
const quietMs = 1000;

/** How an older page asks for its screens. The page's end says how things stand. */
export function createPersistentRequests() {
  const departure = watchDeparture();
  const whenLineIsBack = watchLine();
  let retry: (() => void) | undefined;
  const pageEnd = createPageEnd(() => retry?.());
  window.addEventListener("online", reloadLostImages);

  function showEnd(state: "loading" | "failed") {
    const container = document.getElementById("recyclerview") ?? document.getElementById("root");
    // A blank page has a notice of its own.
    if (container && document.querySelector(".mui-mosaiko-module")) pageEnd.show(state, container);
  }

  return {
    /** What fails because the page is being left is asked for again if the visitor stays. */
    async unlessLeaving<Result>(ask: Ask<Result>): Promise<Result> {
      for (;;) {
        try {
          return await ask();
        } catch (error) {
          if (!departure.isUnderWay()) throw error;
          await departure.stay();
        }
      }
    },
    /** What fails is asked for again when the line is back, or the visitor wants it at the page's end. */
    async untilThere<Result>(ask: Ask<Result>): Promise<Result> {
      let announceAfterMs = quietMs;
      for (;;) {
        const announcement = setTimeout(showEnd, announceAfterMs, "loading");
        try {
          const result = await ask();
          pageEnd.remove();
          return result;
        } catch (error) {
          console.error(error);
          showEnd("failed");
        } finally {
          clearTimeout(announcement);
        }
        await new Promise<void>((resolve) => {
          retry = resolve;
          whenLineIsBack(resolve);
        });
        retry = undefined;
        announceAfterMs = 0;
      }
    },
  };
}

export type PersistentRequests = ReturnType<typeof createPersistentRequests>;
