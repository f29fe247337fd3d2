import { statisticsLogHost } from "../../shared/settings/error-reporting";

declare global {
  interface Window {
    /** The one image through which the download page sends its pixels. */
    beaconry?: HTMLImageElement;
  }
}

/** A new source cancels the image's request, so each gets this long to leave. */
const spacingMs = 100;

export function createPixel(clk1: string) {
  const image = new Image();
  const waiting: string[] = [];
  window.beaconry = image;

  function sendNext() {
    image.src = waiting.shift() ?? "";
    if (waiting.length) setTimeout(sendNext, spacingMs);
  }

  return (code: string, value = "") => {
    if (!code) return;
    waiting.push(
      `//${statisticsLogHost}/${code}?beaconry=${value}&t=${Date.now()}${clk1 && `&clk1=${clk1}`}`,
    );
    if (!image.src) sendNext();
    else if (waiting.length === 1) setTimeout(sendNext, spacingMs);
  };
}
