/*
 * Checks the addresses that sign-in and payment lead to, by user agent, environment and
 * parameters.
 */
import { expect, test, vi } from "vitest";
import { openLayer, visited } from "../../layer-for-tests";

test("visitors sign in where their page belongs", () => {
  const back = encodeURIComponent(location.href);
  openLayer().login();
  // This user agent names neither iOS nor Android, so the desktop page is expected.
  openLayer("Mozilla/5.0").login();
  expect(visited.map((url) => url.replace(/^\w+:/, ""))).toEqual([
    `//login.m.vendaro.com/login.htm?redirectURL=${back}`,
    `//login.vendaro.com/member/login.jhtml?redirectURL=${back}`,
  ]);
});

// The last row shows that an environment outside the known two falls back to "m".
test.each([
  ["?env=wapa", "wapa"],
  ["?from=/a?env=wapa", "wapa"],
  ["#/home?env=waptest", "waptest"],
  ["?env=daily", "m"],
])("%s signs in at the environment %s", (url, environment) => {
  const { href } = location;
  history.replaceState(null, "", url);
  openLayer().login();
  // Put back before the assertion, so that a failure can't leave the changed address to later
  // tests.
  history.replaceState(null, "", href);
  expect(new URL(visited[0]!).hostname).toContain(`login.${environment}.`);
});

test("the payment page gets every parameter", () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  openLayer().h5TradePay({ orderId: "1&2" });
  expect(open).toHaveBeenCalledWith("//pay.m.vendaro.com/goCoinvera.htm?simplepay=1&needpop=1&orderId=1%262");
});
