import {
  foodAppPackage,
  liteAppPackage,
  liteOpenPage,
  liveAppStoreUrl,
  marketplaceAppPackage,
  marketplaceDownloadUrl,
  marketplaceOpenPage,
  marketplaceUniversalLink,
} from "../../shared/settings/app-wake";
import { reporting } from "../common/errors";
import type { TargetApp } from "../types";
import type { Environment } from "./environment";

export const vendaro: TargetApp = {
  name: "vendaro",
  protocol: "vndqopen",
  path: marketplaceOpenPage,
  ulkPath: marketplaceUniversalLink,
  ulkRedirect: marketplaceDownloadUrl,
  targetUrlKey: "h5Url",
  androidPkgName: marketplaceAppPackage,
  uaRegex: "OrvqApp\\(VNDQ\\/",
  dpsProtocol: "dps",
  dpsPath: "p",
  dpsTargetUrlKey: "url",
};

const builtInApps: TargetApp[] = [
  vendaro,
  {
    name: "svmo",
    protocol: "vendarolite",
    path: liteOpenPage,
    ulkPath: "",
    targetUrlKey: "url",
    androidPkgName: liteAppPackage,
    uaRegex: "OrvqApp\\(KVZO\\/",
  },
  {
    name: "dishgo",
    protocol: "dishgo",
    path: "web",
    ulkPath: "",
    targetUrlKey: "url",
    androidPkgName: foodAppPackage,
    uaRegex: "OrvqApp\\(DSHQ\\/",
    dpsProtocol: "dshgdps",
    dpsPath: "p",
    dpsTargetUrlKey: "url",
  },
];

/** The built-in app of that name, or the given one if nothing is missing in it. */
export function usableApp(app?: TargetApp | string) {
  if (typeof app === "string") return builtInApps.find(({ name }) => name === app);
  const isComplete =
    app?.name &&
    app.protocol &&
    app.path &&
    app.targetUrlKey &&
    app.androidPkgName &&
    app.ulkPath !== undefined;
  return isComplete ? app : undefined;
}

/** The server's configuration doesn't say where a universal link leads without the app. */
export function addUlkRedirect(app?: TargetApp) {
  if (app?.name === "vendaro") app.ulkRedirect = vendaro.ulkRedirect;
  if (app?.name === "livorra" || app?.name === "livorra-pre") app.ulkRedirect = liveAppStoreUrl;
}

/** With a broken pattern it is safer to open nothing. */
export const targetIsCurrentApp = ({ name, uaRegex }: TargetApp, env: Environment) =>
  env.currentApp === name ||
  (reporting("targetIsCurrentApp", () => !!uaRegex && new RegExp(uaRegex, "i").test(navigator.userAgent)) ??
    true);
