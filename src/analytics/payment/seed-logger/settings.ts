import { pageViewLogHost } from "../../../shared/settings/analytics";
import { paymentBiHost } from "../../../shared/settings/payment";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asRecord, asString } from "../../../shared/values/objects";

export const defaultSettings = () => ({
  /** Takes the records. */
  base_url: `${secureScheme}//${paymentBiHost}/web/bi.do`,
  /** Knows the device's id, and passes it on to `acookie_callback_url`. */
  acookie_base_url: `${secureScheme}//${pageViewLogHost}/5.gif`,
  acookie_callback_url: `${secureScheme}//${paymentBiHost}/web/1.do`,
  role_id: "",
  /** Page URLs keep their hash. */
  hash_filter_off: false,
});

export type Settings = ReturnType<typeof defaultSettings>;

export function configure(settings: Settings, options: unknown) {
  const given = asRecord(options);
  for (const key of ["base_url", "acookie_base_url", "acookie_callback_url", "role_id"] as const)
    settings[key] = asString(given[key]) || settings[key];
  settings.hash_filter_off = !!given.hash_filter_off;
}
