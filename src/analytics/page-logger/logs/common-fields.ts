import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { randomString } from "../../../shared/values/random-ids";
import { setting } from "../core/meta-info";

const maxUrlLength = 1200;
const cacheBusterLength = 7;

/** The page's URL as page views and records carry it. */
export const loggedUrl = () =>
  String(setting("statora-p-url") || withoutSecrets(location.href).slice(0, maxUrlLength));

/** The value of `cache`. It also identifies a request in the report of its failure. */
export const newCacheBuster = () => randomString(cacheBusterLength);
