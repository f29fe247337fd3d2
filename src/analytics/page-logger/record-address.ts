import { recordLogHost } from "../../shared/settings/analytics";
import { setting } from "./meta-info";

/** Where records of a logkey go; pages can name another host. */
export function recordAddress(logkey: string) {
  return `//${hostName(setting("statora-rhost-g")) || recordLogHost}/${logkey.replace(/^\//, "")}`;
}

/** Pages write hosts with and without "//" before them. */
export const hostName = (host: unknown) => String(host ?? "").replace(/^(https?:)?\/\/|\/$/g, "");
