import { expect, test } from "vitest";
import { detectEnvironment } from "../environment";
import { vendaro } from "../target-apps";
import { chooseWay } from "./choose-way";

const ios = (version: string, browser: string) =>
  `(iPhone; CPU iPhone OS ${version} like Mac OS X) ${browser}`;
const safari = "Version/12.0 Mobile/15E148 Safari/604.1";
const android = (browser: string, version = "14") => `(Linux; Android ${version}) ${browser}`;
const webView = "Version/4.0 Chrome/126.0";
const auto = { isAuto: true };
const adaptiveData = { manual: { type: "scheme", method: "location" } } as const;

test.each<[string, object, string]>([
  [ios("12_1", safari), {}, "ulk location"],
  [ios("12_1", safari), auto, "scheme alink"],
  [ios("12_1", safari), { enableUlk: false }, "scheme alink"],
  [ios("12_1", safari), { targetApp: { ...vendaro, ulkPath: "" } }, "scheme alink"],
  [ios("8_4", safari), {}, "scheme iframe"],
  [ios("12_1", "BrowzoBrowser/13"), {}, "scheme iframe"],
  [ios("12_1", "NewsArticle/7 News 7.2"), {}, "scheme iframe"],
  [ios("12_1", "CriOS/126.0 Safari/604.1"), auto, "scheme alink"],
  [android("Chrome/126.0"), {}, "intent location"],
  [android("Chrome/126.0"), auto, "scheme iframe"],
  [android("Chrome/126.0 HuaweiBrowser/14"), {}, "scheme iframe"],
  [android(webView), {}, "scheme iframe"],
  [android(`SAMSUNG ${webView}`, "4.4.2"), {}, "intent location"],
  [android("SamsungBrowser/24 Chrome/126.0"), auto, "scheme alink"],
  [android("CoinveraClient/10 miniprogram"), auto, "miniapp miniapp"],
  [android("Chrome/126.0"), { adaptiveData }, "scheme location"],
  [android("Chrome/126.0"), { adaptiveData, useWxb: true }, "wxb wxb"],
  [
    android("Chrome/126.0"),
    { adaptiveData: { manual: { type: "odd", method: "iframe" } } },
    "intent location",
  ],
])("%s %j: %s", (userAgent, request, expected) => {
  const manual = { isAuto: false, targetApp: vendaro, enableUlk: true };
  const { type, method } = chooseWay({ ...manual, ...request }, detectEnvironment(userAgent));
  expect(`${type} ${method}`).toBe(expected);
});
