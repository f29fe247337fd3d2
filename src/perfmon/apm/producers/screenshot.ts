import { file, integrity } from "built:html2canvas";
import { compressToEncodedURIComponent } from "lz-string";
import { whenIdle } from "../../../shared/async/idle";
import { sendBeacon } from "../../../shared/network/beacon";
import { addScript } from "../../../shared/network/script-element";
import { assetsHost } from "../../../shared/settings/cdn";
import { secureScheme } from "../../../shared/settings/url-parts";
import { encodeText } from "../../../shared/values/text-encoding";
import { debug } from "../core/log";
import type { Sdk } from "../core/sdk";
import { decryptionQuery, post } from "../delivery/transport";

declare global {
  interface Window {
    html2canvas?(element: HTMLElement, options: { scale: number }): Promise<HTMLCanvasElement>;
  }
}

const imageWidthPx = 750;
const jpegQuality = 0.1;
const maxLength = 819_200;
const maxBeaconLength = 46_080;

/** Draws the page and sends it, past the send tokens and the collector's silence. */
export async function uploadScreenshot({ config, dsn, identity }: Sdk, screenId: string) {
  const canvas = await drawPage();
  if (!canvas) return;
  let body = compressToEncodedURIComponent(canvas.toDataURL("image/jpeg", jpegQuality));
  if (body.length > maxLength) return debug("screenshot too large size", body.length);
  debug("sending screenshot... size", body.length);

  let url = `${dsn}/apm_img_upload?screen_id=${screenId}&appkey=${encodeText(identity.pid)}&uid=${identity.uid}`;
  if (config.enableScreenCrypt && typeof config.data2Encrypt === "function") {
    const [encrypted, args] = config.data2Encrypt(body);
    body = encrypted || body;
    url += (encrypted ? "&dc=1" : "") + decryptionQuery(args);
  }
  if (body.length >= maxBeaconLength || !sendBeacon(url, body)) await post(url, body);
}

async function drawPage() {
  if (!window.html2canvas) {
    const url = `${secureScheme}//${assetsHost}/${file}`;
    await addScript(url, { crossorigin: true, integrity }).loaded;
  }
  await new Promise<void>((resolve) => whenIdle(resolve));
  return window.html2canvas?.(document.body, { scale: imageWidthPx / window.innerWidth });
}
