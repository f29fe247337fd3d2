/*
 * Offers the scenarios for the group's apps. The choice is made once, as the module loads: with a
 * bridge, requests over it and a direct call; without one, only a way to open the page again as if
 * in the app.
 */
import { call, isAvailable } from "../../../src/service/bridge/safe-bridge";
import { whenContainerReady } from "../../../src/shared/apps/container-ready";
import { gatewayScenario } from "./gateway";
import type { Scenario } from "./scenario";

/** Where the app takes gateway requests on this machine. */
const bridge = "/-/container/gateway";

/**
 * While H5Request is set in the client's config, requests go by the web. The failing scenario
 * therefore deletes it before it sends, or a second run would not try the bridge at all.
 */
const inApp: Scenario[] = [
  gatewayScenario({
    title: "Over the app's bridge",
    about: "The app sends the request, with its own token and session.",
  }),
  gatewayScenario({
    title: "Failing bridge",
    about: "The app can't send: this request and all later ones of the page go out by the web.",
    where: bridge,
    fault: { response: { status: 500 } },
    // As on a page that has just opened.
    prepare: () => delete window.lib!.gatx!.config.H5Request,
  }),
  {
    title: "A call to the app",
    about: "Asks how fast the device is.",
    // Turns the bridge's two callbacks into a promise. The call is held back until the container
    // is ready.
    run: () =>
      new Promise((resolve, reject) => {
        const receive = (response: unknown) => resolve(JSON.stringify(response));
        whenContainerReady(() =>
          call("OrvqHADeviceEvaluationBridge", "getPerformanceInfo", {}, receive, reject),
        );
      }),
  },
];

const outside: Scenario[] = [
  {
    title: "Open as in the app",
    about: "The same page with the app's bridge, and with scenarios that use it.",
    // The new query reloads the page; the open promise keeps the button disabled until then.
    run: () => {
      location.search = "?as=app";
      return new Promise(() => {});
    },
  },
];

export const appScenarios = isAvailable ? inApp : outside;
