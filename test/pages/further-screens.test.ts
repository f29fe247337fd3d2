// The floors below the first screen, on every kind of page that gets them screen by screen.
import { expect, test } from "vitest";
import { channelPages, urlOf } from "../../pages/channel-cross-border/channel.ts";
import { openMarketplace } from "../support/index.ts";

const { newPage } = openMarketplace();

test.each([
  ["https://pages.vendaro.com/act/winter", "活动说明"],
  [urlOf(channelPages.home), "手工黄油鸡蛋卷"],
  ["https://pages.lumeria.com/wow/act/origin-week", "每日混合坚果"],
  ["https://pages.lumeria.com/wow/jinkou/act/index", "若羌灰枣"],
])("%s: a screen without floors doesn't end a page that has more", async (url, lastFloor) => {
  const page = await newPage({ device: "android" });
  let emptyScreens = 0;
  // Only requests that carry an excludes key are caught. The first two get a screen without
  // modules that still promises more; from the third on, the server answers.
  await page.route(/pagerecommendservice.*excludes%22/i, (route) => {
    if (emptyScreens === 2) return route.continue();
    emptyScreens++;
    const resultValue = { device: "phone", modules: [], data: {}, hasMoreModules: "true" };
    const response = JSON.stringify({ ret: ["SUCCESS::调用成功"], data: { resultValue } });
    // The request is JSONP: the answer must call the function that this very URL names, or the
    // page would go on waiting.
    const callback = new URL(route.request().url()).searchParams.get("callback");
    return route.fulfill({ contentType: "text/javascript", body: `${callback}(${response})` });
  });
  await page.goto(url);
  await page.getByText(lastFloor).first().waitFor();
  // Exactly 2 shows that the page asked again after each empty screen.
  expect([emptyScreens, page.errors]).toEqual([2, []]);
});
