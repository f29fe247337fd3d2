/*
 * Moves the pointer over a strip of tabs with the page's clock paused, and checks which tabs leave
 * a record and what it says. The market script is included twice, while one record per tab is
 * expected.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../../support/index.ts";

const { openBarePage, waitForRecords } = openMarketplace();

test("a tab is recorded when it is pressed, or when the pointer rests on it", async () => {
  const tab = (index: number, event: string) =>
    `<li class="J_spm_tab_${event}" data-tab-index="${index}"><b>Tab ${index}</b></li>`;
  const page = await openBarePage({
    device: "desktop",
    clock: "paused",
    cookies: { cna: "device" },
    head: '<meta name="data-spm" content="a21">',
    body: ({ scripts }) => `<body data-spm="map"><h1>Markets</h1>
      <ul class="J_Module" data-name="fruit" data-spm="rooms">
        ${tab(1, "mouseenter")}${tab(2, "mouseenter")}${tab(3, "mousedown")}
      </ul>
      <script src="${scripts("tessel", "tallyx", "market-tabs")}"></script>
      <script src="${scripts("market-tabs")}"></script>`,
  });
  // Tab 1 gets 200 ms twice, with a pause elsewhere between, and must stay unrecorded: rests don't
  // add up, and leaving cancels. The 300 ms on Tab 2 are enough.
  for (const [text, restMs] of [
    ["Tab 1", 200],
    ["Markets", 500],
    ["Tab 1", 200],
    ["Tab 2", 300],
  ] as const) {
    await page.getByText(text).hover();
    await page.clock.runFor(restMs);
  }
  await waitForRecords({ path: "/vndqmarket.2014.1" });
  await page.getByText("Tab 3").click();
  const records = await waitForRecords({ path: "/vndqmarket.2014.1", method: "GET" }, 2);
  // `space` joins the `data-spm` values of meta tag, body and list.
  expect(records.map(({ entries }) => String(entries[0]!.gokey).split("&jsver")[0])).toEqual(
    [2, 3].map((index) => `tab=${index}&page=a21+map&space=a21+map+rooms&divname=fruit`),
  );
  const config = await page.evaluate(
    '[TESSEL.Config.packages.vosk.getTag(), TESSEL.Env.mods["market/msg"].alias]',
  );
  expect(config).toEqual([expect.stringMatching(/^(197001|19691131)$/), ["vndqc/market/1.3.24/msg"]]);
  expect(page.errors).toEqual([]);
});
