import { appToken, containerVersion } from "../../shared/apps/app-token";
import { compareVersions } from "../../shared/values/versions";
import type { ClientState } from "./types";

/** An app in which requests go over the payment bridge. */
export interface PaymentApp {
  name: string;
  minVersion: string;
  /** Only where the user agent matches. */
  userAgent?: RegExp;
  /** Only for requests that set this parameter. */
  optInParam?: string;
}

/** Older containers have no gateway plugin. */
const minContainerVersion = 5.4;

/** What the user agent says about the app that shows the page. */
export function readApp() {
  const app = appToken();
  return { BreezelVersion: containerVersion(), OrvqAppName: app?.name, OrvqAppVersion: app?.version };
}

/** The same, but it also knows the group's maps app, which has a user-agent token of its own. */
export function readAppOrMaps() {
  const maps = /MaporaClient\/([\d.]+)/.exec(navigator.userAgent);
  return Object.assign(readApp(), maps && { OrvqAppName: "MAPORA", OrvqAppVersion: maps[1] });
}

/** The payment app that shows the page, if it is one. */
export function paymentApp({ build, config }: ClientState): PaymentApp | undefined {
  return build.paymentApps.find(
    ({ name, minVersion, userAgent }) =>
      config.OrvqAppName === name &&
      compareVersions(String(config.OrvqAppVersion), minVersion) >= 0 &&
      (!userAgent || userAgent.test(navigator.userAgent)),
  );
}

/** Can the app container send requests? */
export function hasContainer({ config }: ClientState) {
  return !!window.lib?.breezel && Number.parseFloat(String(config.BreezelVersion)) >= minContainerVersion;
}
