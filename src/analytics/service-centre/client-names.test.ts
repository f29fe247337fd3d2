/*
 * Pins the names and versions read from user agents, including ones where several marks match and
 * their order decides.
 */
import { expect, test } from "vitest";
import { browserText, systemText } from "./client-names";

// In the last row the final product, "12", has no letters and "x" is no version, so the name comes
// from `appName` and the 5 from `appVersion`.
test.each([
  ["(Windows NT 10.0) Chrome/126.0.1 Safari/537 OPR/112.0", "Opera-112-112.0", "Windows-10"],
  ["(Windows NT 6.3; Trident/7.0; rv:11.0) like Gecko", "Microsoft Internet Explorer-11-11.0", "Windows-8.1"],
  ["(compatible; MSIE 9.0; Windows NT 5.2)", "Microsoft Internet Explorer-9-9.0", "Windows-Server 2003"],
  ["(Linux; Android 14; Pixel) Chrome/126.0.1 Mobile Safari/537", "Chrome-126-126.0.1", "Android-14"],
  ["(iPhone; CPU iPhone OS 17_5 like Mac OS X) Version/17.5 Safari/604", "Safari-17-17.5", "iOS-17.5.0"],
  ["(Macintosh; Intel Mac OS X 10.15; rv:127.0) Firefox/127.0", "Firefox-127-127.0", "Mac OS X-10.15"],
  ["(X11) Links/2.29", "Links-2-2.29", "Linux-unknown"],
  ["12/x", "Netscape-5-5", "unknown-unknown"],
])("%s", (rest, browser, system) => {
  const client = { userAgent: `Mozilla/5.0 ${rest}`, appVersion: `5.0 ${rest}`, appName: "Netscape" };
  expect([browserText(client), systemText(client)]).toEqual([browser, system]);
});
