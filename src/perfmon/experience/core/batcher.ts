import { whenIdle } from "../../../shared/async/idle";
import type { Settings } from "./contract";
import { inMiniProgramWebView } from "./mini-program";

const defaultMaxLength = 35_000;
const miniProgramMaxLength = 5000;

/** Packs entries into as few records as the length limit allows, when the browser is idle. */
export function createBatcher(settings: Settings, send: (entries: string) => void) {
  const pending: string[] = [];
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

  return {
    flush,
    dispatch(entry: string, isBatched: boolean) {
      if (!isBatched) whenIdle(() => send(entry));
      else if (pending.push(entry) === 1) whenIdle(flush);
    },
  };
}
