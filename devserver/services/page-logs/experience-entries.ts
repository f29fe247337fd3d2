import { decodeSafely, parseQuery } from "../../../src/shared/urls/query.ts";
import { decodeWithGokey, type RecordFormat } from "../../server/api.ts";

export const experiencePath = "/vuz.1.1";

/** A record of the experience SDK holds several entries, and the page's settings once for all of them. */
export const experienceFormat: RecordFormat = {
  decode(payload) {
    const [{ gokey } = {}] = decodeWithGokey(payload);
    const [entries = "", ...settings] = String(gokey).replace(/^msg=/, "").split("&");
    return entries
      .split("|")
      .map((entry) => ({ ...parseQuery(settings.join("&")), ...parseQuery(decodeSafely(entry)) }));
  },
  boilerplate: "sdk_version pv_id ts is_top nav_t visible memory cpu dpi sr title downlink net_type".split(
    " ",
  ),
};
