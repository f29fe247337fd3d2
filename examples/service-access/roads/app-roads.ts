/*
 * Offers the roads that have to do with the group's app. Which list is exported is settled once,
 * when the module loads: with a bridge, the roads that go over it; without one, a single road that
 * opens the page again with ?as=app.
 */
import { call, isAvailable } from "../../../src/service/bridge/safe-bridge";
import { whenContainerReady } from "../../../src/shared/container-ready";
import { gatewayRoad } from "./gateway-roads";
import type { Road } from "./road";

/** Where the app takes gateway requests on this machine. */
const bridge = "/-/container/gateway";

const inApp: Road[] = [
  gatewayRoad({
    title: "Over the app's bridge",
    about: "The app sends the request, with its own token and session.",
  }),
  gatewayRoad({
    title: "Failing bridge",
    about: "The app can't send: this request and all later ones of the page go out by the web.",
    where: bridge,
    fault: { answer: { status: 500 } },
    // As on a page that has just opened.
    prepare: () => delete window.lib!.gatx!.config.H5Request,
  }),
  {
    title: "A call to the app",
    about: "Asks how fast the device is.",
    // The bridge takes callbacks, so a promise is wrapped round them: the first to be called
    // settles the road. The call waits until the container is ready.
    run: () =>
      new Promise((resolve, reject) => {
        const receive = (answer: unknown) => resolve(JSON.stringify(answer));
        whenContainerReady(() =>
          call("OrvqHADeviceEvaluationBridge", "getPerformanceInfo", {}, receive, reject),
        );
      }),
  },
];

const outside: Road[] = [
  {
    title: "Open as in the app",
    about: "The same page with the app's bridge, and with roads over it.",
    // Setting the query reloads the page, so the promise stays open on purpose: no result shows up
    // while the page is leaving.
    run: () => {
      location.search = "?as=app";
      return new Promise(() => {});
    },
  },
];

export const appRoads = isAvailable ? inApp : outside;
