import { whenLeft } from "../../shared/departure";
import { type SentRecord, sendImage } from "../../shared/network/beacon";
import { statisticsLogHost } from "../../shared/settings/error-reporting";

declare global {
  interface Window {
    /** The last pixel that the download page has sent. */
    beaconry?: SentRecord;
  }
}

/** Between two pixels. */
const spacingMs = 100;

/** The collector expects the values unencoded, so each ends where it would add a parameter of its own. */
const asValue = (text: string) => text.split(/[&#]/)[0]!;

export function createPixel(clk1: string) {
  const waiting: string[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  function sendNext() {
    const url = waiting.shift();
    if (url) window.beaconry = sendImage(url);
    timer = url ? setTimeout(sendNext, spacingMs) : undefined;
  }

  // A tap that is counted mostly ends the page.
  whenLeft(() => {
    while (waiting.length) sendNext();
  });

  return (code: string, value = "") => {
    if (!code) return;
    const query = `beaconry=${asValue(value)}&t=${Date.now()}${clk1 && `&clk1=${asValue(clk1)}`}`;
    waiting.push(`//${statisticsLogHost}/${code}?${query}`);
    if (!timer) sendNext();
  };
}
