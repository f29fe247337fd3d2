import { decodeOrKeep } from "../../shared/query";
import { page } from "./logger";
import { reportTrouble } from "./trouble-report";

/** Sends a record as an image request and reports when it fails or takes too long. Answers the address. */
export function requestImage(address: string, limit = 3000) {
  // The page holds the image, or the browser could drop it with its request.
  const slot = `_img_${Math.random()}`;
  const image: HTMLImageElement = (page[slot] = new Image());
  const end = () => {
    clearTimeout(timer);
    image.onload = image.onerror = null;
    delete page[slot];
  };
  const fail = (message: string, error: unknown) => {
    end();
    const logid = /cache=(\w+)/.exec(decodeOrKeep(address))?.[1] ?? "";
    reportTrouble({ message, error, filename: "sendImg", logid });
  };
  const timer = setTimeout(() => {
    fail("loadTimeout", limit);
    image.src = "";
  }, limit);
  image.onload = end;
  image.onerror = () => fail("loadError", "");
  image.src = address;
  return address;
}
