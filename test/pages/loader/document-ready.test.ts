/*
 * Checks when a callback given to rozadere.ready runs if the loader arrives late or stands among
 * deferred scripts. Each page body leaves what it saw in window.state, which the test waits for
 * and compares.
 */
import { expect, test } from "vitest";
import type { PageTools } from "../../../build/pages.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import { openMarketplace } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();

/**
 * A data address makes the text an external script, since browsers ignore defer on inline ones.
 */
const code = (text: string) => `data:text/javascript,${encodeURIComponent(text)}`;

test.each([
  [
    "once the document is parsed finds it ready, whatever its images do",
    ({ scripts }: PageTools) => `<img src="//${imageHost}/slow.png"><script>
      addEventListener("DOMContentLoaded", () => {
        const loader = document.createElement("script");
        loader.src = "${scripts("rozadere")}";
        loader.onload = () => rozadere.ready(() => (state = document.readyState));
        document.body.append(loader);
      });</script>`,
    "interactive",
  ],
  [
    "among deferred scripts waits for those behind it",
    ({ scripts }: PageTools) =>
      [
        scripts("rozadere"),
        code("rozadere.ready(() => (state = window.last))"),
        code("last = 'all have run'"),
      ]
        .map((url) => `<script defer src="${url}"></script>`)
        .join(""),
    "all have run",
  ],
])("a loader that comes %s", async (_, body, expected) => {
  // The image never arrives, so the load event can't come and readyState stays "interactive". For
  // the same reason the page is only awaited until "commit".
  marketplace.faults.set(imageHost, { silent: "hang" });
  const page = await openBarePage({ body, waitUntil: "commit" });
  // The array makes even an undefined state end the wait, so a callback that runs too early fails
  // in the comparison and not by a timeout.
  const state = await page.waitForFunction("'state' in window && [window.state]");
  expect(await state.jsonValue()).toEqual([expected]);
});
