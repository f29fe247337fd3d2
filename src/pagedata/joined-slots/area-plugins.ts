// Plugins that ask for the slots of the visitor's delivery area.
import { requireDefault } from "../../platform/require-modules";
import { withTimeout } from "../../shared/async/with-timeout";
import { defaultCityCode, homeCountryCode } from "../../shared/regions";
import type { UnknownRecord } from "../../shared/values/objects";
import { askRegion, contentTimeoutMs } from "../ask-region";
import { addParams } from "../slots/plugins/common-plugins";
import type { PluginArguments } from "./types";

type SiteInfo = { request(): Promise<{ districtId?: unknown; cityId?: unknown }> };

function addArea(args: PluginArguments, area: UnknownRecord) {
  addParams(args, () => area);
  args.config.backupParams = { ...args.config.backupParams, ...area };
}

/** Outside mainland China. With `ip`, the service acts as if the visitor had that address. */
export async function region(args: PluginArguments, ip: string) {
  const { countryCode, country_id } = await askRegion({ regionIDSwitch: true, ipSwitch: false });
  if (ip) addParams(args, () => ({ ip }));
  if (countryCode === homeCountryCode) return;
  addArea(args, { smAreaId: countryCode, regionId: country_id });
  args.config.forceBackupHasParam = true;
}

/** On the supermarket's pages. */
export async function dezuvad(args: PluginArguments) {
  const asking = requireDefault<SiteInfo>("@orvq/mui-dezuvad-app/site-info").then((site) => site.request());
  const { districtId, cityId } = await withTimeout(asking, contentTimeoutMs, () => {
    throw new Error("site-info timed out");
  });
  addArea(args, { smAreaId: districtId || cityId || defaultCityCode });
}
