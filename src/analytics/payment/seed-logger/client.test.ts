import { expect, test } from "vitest";
import { describeClient } from "./client";

const android = "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko)";
const windows = "Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko)";
const iphone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)";

test.each([
  [`${android} Chrome/126.0.0.0 Mobile Safari/537.36`, "android/14", "chrome/126.0.0.0"],
  [`${android} Chrome/126.0.0.0 Mobile Safari/537.36 EdgA/125.0.2535.51`, "android/14", "edge/125.0.2535.51"],
  [`${android} SamsungBrowser/25.0 Chrome/121.0.0.0 Mobile Safari/537.36`, "android/14", "samsung/25.0"],
  [`${android} Version/4.0 Chrome/116.0.0.0 MicroMessenger/8.0.47`, "android/14", "wechat/8.0.47"],
  [`${windows} Chrome/126.0.0.0 Safari/537.36`, "windows/10.0", "chrome/126.0.0.0"],
  [`${windows} Chrome/126.0.0.0 Safari/537.36 Edg/126.0.2592.68`, "windows/10.0", "edge/126.0.2592.68"],
  [`${windows} Chrome/126.0.0.0 Safari/537.36 OPR/111.0.0.0`, "windows/10.0", "opera/111.0.0.0"],
  [`${iphone} Version/17.5 Mobile/15E148 Safari/604.1`, "ios/17.5", "safari/17.5"],
  [`${iphone} FxiOS/127.0 Mobile/15E148 Safari/605.1.15`, "ios/17.5", "ff/127.0"],
  ["curl/8", "NA/-1", "NA/-1"],
])("%s", (userAgent, system, browser) => {
  const [os, , name] = describeClient(userAgent).split("|");
  expect([os, name]).toEqual([system, browser]);
});
