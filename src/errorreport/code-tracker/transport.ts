/*
 * Builds a query from a message, its checksum and the page's position code, and sends it through
 * the page logger or as an image. The proxy and the position override can change between messages,
 * while the choice of POST, the token and the client are fixed at construction.
 */
import { sendImage } from "../../shared/network/beacon";
import { globalsByName } from "../../shared/runtime";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import type { UnknownRecord } from "../../shared/values/objects";
import { randomToken } from "../../shared/values/random-ids";
import { encodeText } from "../../shared/values/text-encoding";
import { crc32 } from "./crc32";

/** Sends the messages of all channels: through the page logger, or without one as image requests. */
export class Transport {
  spmOverride = "";
  proxy = window.batProxy || "";
  readonly usesPost = !!window.batUsePost;
  private readonly token = randomToken();
  private readonly client = /iPhone|iPad|iPod|iOS|Android/i.test(navigator.userAgent) ? "h5" : "pc";
  private imageCount = 0;

  send(path: string, message: string, extra: UnknownRecord) {
    const spm = message && (this.spmOverride || pageSpm());
    // An empty message ends here too, as when sampling has left out all records.
    if (!spm) return;
    const { client, token, proxy } = this;
    // The checksum is taken from the message before encoding.
    const params = { msg: encodeText(message), hash: crc32(message), spm, client, token, proxy };
    const query = [...Object.entries(params), ...Object.entries(extra)]
      .map(([name, value]) => `${name}=${value}`)
      .join("&");
    const { tallyx } = window;
    if (typeof tallyx?.record === "function")
      tallyx.record(path, "EXP", query, this.usesPost ? "POST" : "GET");
    else this.requestImage(`${path}?${query}`);
  }

  private requestImage(pathAndQuery: string) {
    // A page opened from disk has no web scheme to pass on.
    const scheme = location.protocol === "file:" ? "http:" : location.protocol;
    const name = `__CT_image_${this.imageCount++}`;
    // The global reference keeps the image from being collected before it is done, and the counter
    // keeps parallel requests apart.
    globalsByName[name] = sendImage(`${scheme}//${statisticsLogHost}${pathAndQuery}`, () => {
      delete globalsByName[name];
    });
  }
}

/**
 * Cuts from the first slash or hyphen to the end: "a1.b2/c3" becomes "a1.b2".
 */
const withoutSuffix = (spm: string) => spm.replace(/[/-].*/, "");

/** The page's position code, `a.b`; "" when it declares none. */
function pageSpm() {
  const pair = window.tallyx?.spm_ab;
  if (pair) return withoutSuffix(pair.join("."));
  const metas = document.querySelectorAll<HTMLMetaElement>('meta[name="spm-id"],meta[name="data-spm"]');
  // The last matching tag in the document wins.
  const site = withoutSuffix(metas[metas.length - 1]?.content ?? "");
  const page = document.body?.getAttribute("data-spm");
  // Site "a1" and page "b2" give "a1.b2"; without a page the site stands alone, and without a site
  // the result is empty.
  return site && page ? `${site}.${page}` : site;
}
