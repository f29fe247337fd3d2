import { pageViewLogHost, recordLogHost } from "../../../shared/settings/analytics";
import { setting } from "../core/meta-info";

export const pageViewUrl = (file: string) => `//${hostSetting("statora-rhost-v") || pageViewLogHost}/${file}`;

export const recordUrl = (logkey: string) =>
  `//${hostSetting("statora-rhost-g") || recordLogHost}/${logkey.replace(/^\//, "")}`;

/** Pages can name other hosts, and write them with and without "//". */
const hostSetting = (key: string) => String(setting(key) ?? "").replace(/^(https?:)?\/\/|\/$/g, "");
