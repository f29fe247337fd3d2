/*
 * Leads visitors through turning notifications on and compares what the page shows with the
 * registrations that the server holds. Permission is granted or withheld when the page opens, and
 * held or dropped requests then put taps and dialogs into a chosen order. There are two ways to a
 * dialog: a tap on the page, and `subscribe`, which respects how recently one was seen.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { PushRegistrations } from "../../../devserver/services/tradelyn-push/service.ts";
import { eventually, inTime } from "../../support/index.ts";
import { inbox, openTradelyn } from "./support.ts";

// Only the full browser has notifications.
const { marketplace, open, everythingLogged } = openTradelyn({ full: true });

const subscribe = async (page: Page) => {
  await page.waitForFunction("window.__notifier");
  // `void` discards the result, so `evaluate` doesn't wait for a promise that may settle only
  // after the dialog is answered. Waiting here would block the very tap that answers it.
  await page.evaluate("void __notifier.subscribe()");
};

const registered = () => [...marketplace.state(PushRegistrations).values()];

test("allowing notifications registers the visitor, who stays so with a new token, until they unsubscribe", async () => {
  const page = await open(inbox, { permissions: ["notifications"] });
  // Two quick taps bring one dialog.
  const release = marketplace.faults.hold("/drainageLocationService");
  await page.getByText("Notify me of replies").dblclick();
  release();
  await page.getByText("Allow").click();
  // One answer has to leave no dialog at all; a second from the double tap would still be counted.
  await eventually(() => page.locator("#notification-dialog").count()).toBe(0);
  await page.getByText("Notifications are on").waitFor();
  const [token] = registered();
  expect(token).toMatch(/^push-/);

  await page.evaluate("__messaging.expireToken()");
  // The expired token must be replaced without the visitor doing anything, and the old one must
  // not stay beside the new.
  await eventually(registered).not.toEqual([token]);
  await page.reload();
  await page.getByText("Add to desktop to read massage quickly.").waitFor();
  expect(await page.evaluate(() => window.__notifier?.unsubscribe())).toBe(true);
  expect(registered()).toEqual([]);
  // Proves that the registration was logged, without which the absence of tokens on the next line
  // would mean little.
  expect(everythingLogged()).toContain("register.do");
  expect(everythingLogged() + page.logs).not.toMatch(/push-[\da-f]{24}|ctoken/);
  expect(page.errors).toEqual([]);
});

test("a tap whose dialog is ready only after another tap's was answered brings no second one", async () => {
  const page = await open(inbox, { permissions: ["notifications"] });
  let release = () => {};
  // A promise's executor runs at once, so `release` is the real function before the route can use
  // it.
  const until = new Promise<void>((resolve) => (release = resolve));
  // Held at the server, the first of two equal requests would keep the second waiting for the cache.
  await page.route(/drainageLocationService/, (route) => until.then(() => route.continue()), { times: 1 });
  await page.getByText("Notify me of replies").dblclick();
  await page.getByText("Allow").click();
  await page.getByText("Notifications are on").waitFor();
  // The wait is set up before the release, or the response could slip by. The second that follows
  // gives a late dialog time to appear.
  const late = page.waitForResponse(/drainageLocationService/);
  release();
  await (await late).finished();
  await page.clock.runFor(1000);
  expect(await page.locator("#notification-dialog").count()).toBe(0);
});

test("a dialog that was seen too recently to show again doesn't keep back the one that the visitor asks for", async () => {
  const page = await open(inbox, { permissions: ["notifications"] });
  // A fresh stamp keeps back the dialog of `subscribe`. Both requests are held together, so that
  // suppressed dialog is under way when the tap asks for its own.
  await page.evaluate("localStorage['notificationCache-default'] = Date.now()");
  const release = marketplace.faults.hold("/drainageLocationService");
  await subscribe(page);
  await page.getByText("Notify me of replies").click();
  release();
  await page.locator(".show").getByText("Allow").click();
  await page.getByText("Notifications are on").waitFor();
});

test("a dialog that was seen by a clock a year ahead may show", async () => {
  const page = await open(inbox, { permissions: ["notifications"] });
  // The stamp's age is negative, so comparing it with a minimum alone would keep the dialog away
  // for over a year.
  await page.evaluate("localStorage['notificationCache-default'] = Date.now() + 365 * 86_400_000");
  await subscribe(page);
  await page.locator(".show").getByText("Allow").waitFor();
});

test.each([
  { why: "the visitor refuses", permissions: [], broken: "nothing" },
  { why: "the vendor's SDK is missing", permissions: ["notifications"], broken: "firebase-messaging" },
  { why: "the site is down", permissions: ["notifications"], broken: "/api/push/" },
  { why: "the service worker never starts", permissions: ["notifications"], broken: "service-worker.js" },
])("the inbox's notice says so when $why", async ({ permissions, broken }) => {
  // In the first case the fault is meant to match no request, since the withheld permission alone
  // must cause the failure.
  marketplace.faults.set(broken, { silent: "drop" });
  const page = await open(inbox, { permissions });
  await page.getByText("Turn on notification").click();
  await inTime(page, () => page.textContent(".toast-wrap"), 2000).toBe("failed");
  await inTime(page, () => page.isVisible("#messenger-panel")).toBe(false);
  expect(registered()).toEqual([]);
  expect(page.errors).toEqual([]);
});
