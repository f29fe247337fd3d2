import { page } from "./logger";

/** Sends a record as an image request; `failed` hears when that fails or takes too long. Answers the address. */
export function requestImage(
  address: string,
  limit = 3000,
  failed?: (message: string, error: unknown) => void,
) {
  // The page holds the image, or the browser could drop it with its request.
  const slot = `_img_${Math.random()}`;
  const image: HTMLImageElement = (page[slot] = new Image());
  const end = () => {
    clearTimeout(timer);
    image.onload = image.onerror = null;
    delete page[slot];
  };
  const timer = setTimeout(() => {
    end();
    image.src = "";
    failed?.("loadTimeout", limit);
  }, limit);
  image.onload = end;
  image.onerror = () => {
    end();
    failed?.("loadError", "");
  };
  image.src = address;
  return address;
}
