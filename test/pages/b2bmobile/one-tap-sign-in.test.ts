/*
 * Signs visitors in through the one-tap prompt and compares the server's sessions with the cookie,
 * toast and name in the page. Successful paths end in `expectSignedIn`. The others break or delay
 * one step and check that the visitor is told, or that the page drops its mask and gives up its
 * turn among the popups.
 */
import { expect, test } from "vitest";
import { MemberSessions } from "../../../devserver/services/tradelyn/visitor.ts";
import { eventually, inTime, type TestPage } from "../../support/index.ts";
import { currentPopup, inbox, offerInstall, openTradelyn, site } from "./support.ts";

const { marketplace, newPage, open, actions, everythingLogged } = openTradelyn();

const url = `${inbox}?third-one-tap-login=true`;

async function expectSignedIn(page: TestPage, name: string) {
  // The list must hold this one session and no other. Cookie and toast are checked before the
  // reload because the reload removes the toast; the name after it shows that the sign-in outlasts
  // the page.
  await eventually(() => [...marketplace.state(MemberSessions).values()]).toEqual([name]);
  await eventually(() => page.evaluate("document.cookie")).toContain("sign%3Dy");
  await eventually(() => page.textContent("#one-tap-toast")).toBe("Success");
  await page.reload();
  expect(await page.textContent("#member")).toBe(name);
  expect(everythingLogged()).not.toContain("secret-");
  expect(page.errors).toEqual([]);
}

test("signs a member in with Google, wherever the link asks for it", async () => {
  // What follows `#` is never sent to a server, so the page's script has to find the parameter
  // there itself.
  const page = await open(url.replace("?", "#"));
  await page.getByText("Continue as Ada Okafor").click();
  await expectSignedIn(page, "Ada Okafor");
});

test("signs a visitor from a Facebook advertisement in with Facebook", async () => {
  const page = await open(`${url}&src=snscpm`);
  await page.getByText("Continue with Facebook").click();
  await expectSignedIn(page, "Ada Okafor");
});

test("lets a newcomer finish in a window, whatever the page's URL and other frames say", async () => {
  const page = await open(`${url}&st=crafted&passport=mallory`);
  // The wait starts before the click, or a quick window could be missed.
  const opened = page.waitForEvent("popup");
  await page.getByText("Continue as Nour Haddad").click();
  const popup = await opened;
  // This message has the shape of a real login result but comes from the page's own window. Its
  // `st` must not end up in a request, which the last line of the test checks.
  await page.evaluate(() => postMessage({ action: "loginResult", resultCode: 100, st: "forged" }, "*"));
  await popup.getByLabel("Company name").fill("Haddad Foods");
  await popup.getByRole("button").click();
  await inTime(page, () => popup.isClosed(), 2000).toBe(true);
  await eventually(actions).toEqual(expect.arrayContaining(["googleLoginRes", "groupLoginSuccess"]));
  await expectSignedIn(page, "Nour Haddad");
  expect(page.requestedUrls.join()).not.toContain("forged");
});

test("tells a newcomer whose browser refuses the window that this hasn't worked", async () => {
  const page = await open(url);
  // A blocked window shows itself as a null from `open`. `void` keeps the new function from
  // becoming the result of `evaluate`.
  await page.evaluate("void (open = () => null)");
  await page.getByText("Continue as Nour Haddad").click();
  await eventually(() => page.textContent("#one-tap-toast")).toBe("System error");
});

test("does not report success for a newcomer when the login host is down", async () => {
  marketplace.faults.set("/validateSTGroup.htm", { silent: "drop" });
  const page = await open(url);
  const opened = page.waitForEvent("popup");
  await page.getByText("Continue as Nour Haddad").click();
  const popup = await opened;
  await popup.getByLabel("Company name").fill("Haddad Foods");
  await popup.getByRole("button").click();
  await inTime(page, () => page.textContent("#one-tap-toast"), 2000).toBe("System error");
});

test("tells the visitor of a sign-in that succeeds after the page has given up", async () => {
  const release = marketplace.faults.hold("/one_tap_oauth_sign.do");
  const page = await open(url);
  await page.getByText("Continue as Ada Okafor").click();
  // The answer is still held, so the page gives up first, and removes its mask and its popup. Only
  // then is the answer let through, and it must still count.
  await inTime(page, actions, 5000).toContain("googleLoginResError");
  expect(await page.isVisible("#one-tap-loading-mask")).toBe(false);
  expect(await currentPopup(page)).toBeUndefined();
  release();
  await expectSignedIn(page, "Ada Okafor");
});

test.each([
  ["/one_tap_oauth_sign.do", { silent: "drop" }],
  ["/one_tap_oauth_sign.do", { response: { body: '{"result":"{\\"redirectUrl\\":\\"/a?secret-1' } }],
] as const)("frees the page when %s meets %j", async (where, fault) => {
  marketplace.faults.set(where, fault);
  const page = await open(url);
  await page.getByText("Continue as Ada Okafor").click();
  await inTime(page, actions, 5000).toContain("googleLoginResError");
  expect(await page.isVisible("#one-tap-loading-mask")).toBe(false);
  expect(await currentPopup(page)).toBeUndefined();
  // The second answer breaks off inside a string. A parser's error message may quote its input, so
  // reporting that message could leak the value.
  expect(everythingLogged()).not.toContain("secret-");
});

// The script is refused, never finishes, or loads with a `prompt` that calls nobody back; the last
// gives no error to react to.
test.each([
  { silent: "drop" },
  { silent: "hang" },
  { response: { body: "google = { accounts: { id: { initialize() {}, prompt() {} } } }" } },
] as const)("passes its turn on when Google's script meets %j", async (fault) => {
  marketplace.faults.set("/gsi/client", fault);
  const home = `${site}/?not_auto_evoke=true&third-one-tap-login=true`;
  const page = await newPage({ device: "android" });
  await page.clock.install();
  // A script that hangs can hold back the later load events, so this waits just for the response
  // to begin.
  await page.goto(home, { waitUntil: "commit" });
  await page.click("#force-cancel");
  await offerInstall(page, "accepted");
  // The offer to install waits behind the sign-in, so it becomes current only once the sign-in has
  // let go.
  await inTime(page, () => currentPopup(page), 5000).toBe("add-to-desktop-wrap");
});
