// For the tests of the error reporter `Faultline2`.

import type { Page } from "playwright";
import { parseQuery } from "../../src/shared/urls/query.ts";

/** The query string in a beacon's body. */
export const beaconQuery = (body: string) => decodeURIComponent(JSON.parse(body).gokey);

/** Page script that collects beacons in the page instead of sending them. */
export const stubBeacons = "sent = []; navigator.sendBeacon = (...beacon) => sent.push(beacon);";

/** The query strings of the beacons collected since the last call. */
export const takeQueries = async (page: Page) =>
  (await page.evaluate<[string, string][]>("sent.splice(0)")).map(([, body]) => beaconQuery(body));

export const takeBeacons = async (page: Page) => (await takeQueries(page)).map(parseQuery);
