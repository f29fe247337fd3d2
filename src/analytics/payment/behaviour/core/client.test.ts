import { expect, test } from "vitest";
import { describeClient } from "./client";

test.each([
  ["(Windows NT 10.0) Chrome/126.0.1 Safari/537.36", "PC /|chrome/126.0.1|na/-1"],
  ["(Windows NT 6.1; Trident/7.0; rv:11.0)", "PC /|ie/11.0|na/-1"],
  ["(Windows Phone OS 7.5; Android 4)", "H5 /|na/-1|wp/7.5"],
  ["(CPU iPhone OS 17_5) AppleWebKit/605 Version/17.5 Mobile/15E148 Safari/604", "H5 /|safari/17.5|ios/17.5"],
  ["(iPad; CPU OS 12_1) AppleWebKit/605 orvqapp(VNDQ-PD/10.2.0)", "H5 VNDQ-PD/10.2.0|webview/-1|ios/12.1"],
  ["(Linux; Android 4.x) Version/4.0 Safari/534 OrvqApp(LMR)", "H5 LMR/|android/4.0|android/4.x"],
  ["(Linux; Android) MQQBrowser/6.2 Chrome/57", "H5 /|qq/6.2|android/-1"],
  ["(OrvqOrbix 3.1; Linux) BrowzoWeb/2.0 Browzo", "H5 /|browzo/2.0|orbix/3.1"],
  ["(X11; Linux) Firefox/128.0", "H5 /|na/-1|linux/-1"],
])("%s", (userAgent, expected) => {
  const { platform, environment } = describeClient({ userAgent, appVersion: "", vendor: "" });
  expect(`${platform} ${environment}`).toBe(expected);
});
