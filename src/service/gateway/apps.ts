import { appToken, containerVersion } from "../../shared/app-token";
import { compareVersions } from "../../shared/versions";
import type { ClientState } from "./client";

/** An app in which requests go over the payment bridge. */
export interface PaymentApp {
  name: string;
  since: string;
  /** Only in browsers that name themselves so. */
  agent?: RegExp;
  /** Only for requests that set this parameter. */
  wish?: string;
}

/** What the user agent tells about the app that shows the page. */
export function readApp() {
  const app = appToken();
  return { BreezelVersion: containerVersion(), OrvqAppName: app?.name, OrvqAppVersion: app?.version };
}

/** The same, in the group's maps app too, which names itself in a way of its own. */
export function readAppOrMaps() {
  const maps = /MaporaClient\/([\d.]+)/.exec(navigator.userAgent);
  return Object.assign(readApp(), maps && { OrvqAppName: "MAPORA", OrvqAppVersion: maps[1] });
}

/** The payment app that shows the page, if it is one. */
export function paymentApp({ build, config }: ClientState): PaymentApp | undefined {
  return build.paymentApps.find(
    ({ name, since, agent }) =>
      config.OrvqAppName === name &&
      compareVersions(config.OrvqAppVersion!, since) >= 0 &&
      (!agent || agent.test(navigator.userAgent)),
  );
}

/** Can the app container take requests? */
export function hasContainer({ config }: ClientState) {
  return !!window.lib?.breezel && Number.parseFloat(config.BreezelVersion!) >= 5.4;
}
