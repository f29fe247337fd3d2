import { whenIdle } from "../../../shared/async/idle";
import { whenLeaving } from "../../../shared/departure";
import type { Settings } from "./contract";
import { inMiniProgramWebView } from "./mini-program";

const defaultMaxLength = 35_000;
const miniProgramMaxLength = 5000;

/**
 * Packs entries into as few records as the length limit allows, when the browser is idle. A page that is left gets no
 * idle moment any more, not even after the click that leaves it.
 */
export function createBatcher(settings: Settings, send: (entries: string) => void) {
  const pending: string[] = [];
  const alone: string[] = [];
  let maxLength = inMiniProgramWebView() ? miniProgramMaxLength : defaultMaxLength;

  function flush() {
    maxLength = Number(settings.maxUrlLength) || maxLength;
    let joined = "";
    for (const entry of pending.splice(0)) {
      if (!joined) joined = entry;
      else if (joined.length + 1 + entry.length <= maxLength) joined += `|${entry}`;
      else {
        send(joined);
        joined = entry;
      }
    }
    if (joined) send(joined);
  }

  const sendAlone = () => alone.splice(0).forEach(send);

  whenLeaving(() => {
    sendAlone();
    flush();
  });
  return {
    flush,
    dispatch(entry: string, isBatched: boolean) {
      if (!isBatched) {
        alone.push(entry);
        whenIdle(sendAlone);
      } else if (pending.push(entry) === 1) whenIdle(flush);
    },
  };
}
