/*
 * Checks how the campaign page gets its content: screen by screen from the page-data service, from
 * stored copies when that fails, or from what the app fetched ahead. `open` visits the page and
 * notes its requests to both sources, and the tests judge the order, number and contents of these
 * requests along with the text that appears. Faults and scripts that stand in for the app must be
 * set before the page is visited.
 */
import { expect, test } from "vitest";
import { answerCall } from "../../devserver/gateway/api.ts";
import { screenDocument } from "../../devserver/page-data/documents.ts";
import { slotTag } from "../../devserver/page-data/slots.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();

const address = "http://pages.vendaro.com/act/winter";
const service = "gatx.lumeria.jumbrel.core.service.route.pagerecommendservice";
const storedCopies = "jumbrel.orvqcdn.com";

/** Opens the page and notes what it asks of the page-data service and the stored copies. */
async function open(prepare: (page: Awaited<ReturnType<typeof newPage>>) => unknown = () => {}) {
  const page = await newPage();
  const requests: string[] = [];
  // Listens before the visit starts, so that the very first request is noted too.
  page.on("request", (request) => {
    // Decoded, because `modulesReceived` looks for plain quotation marks and semicolons.
    const url = decodeURIComponent(request.url());
    if (url.includes(service) || url.includes("/bottom/")) requests.push(url);
  });
  // Must come before `goto`: an init script takes effect only in documents opened after it was
  // added.
  await prepare(page);
  await page.goto(address);
  return { page, requests };
}

/** How many modules the page has when it sends the request. */
function modulesReceived(url: string) {
  // The request lists the modules that the page already has: "a;b;c" counts as 3, and a missing or
  // empty list as 0, which marks a request for the first screen.
  const ids = /"excludes":"([^"]+)"/.exec(url)?.[1];
  return ids ? ids.split(";").length : 0;
}

test("screens follow each other, and a list that the service could not get is refilled", async () => {
  const { page, requests } = await open();
  await page.getByText("活动说明").waitFor();
  await page.getByText("阿克苏冰糖心苹果").waitFor();
  const received = requests.filter((url) => url.includes(service)).map(modulesReceived);
  // A first visit asks twice for its first screen: it has no token yet.
  expect(received).toEqual([0, 0, 6, 9, 12, 13]);
  expect(requests.filter((url) => url.includes("/bottom/"))).toHaveLength(1);
  expect(page.errors).toEqual([]);
});

test("what the service could not get for the first screen is there when the page stands", async () => {
  const document = (await screenDocument({ device: "phone", excludes: [] }))!;
  const { uuid } = document.modules!.find(({ fullName }) => fullName.endsWith("goods-pairs"))!;
  document.data![uuid!] = { items: slotTag("20261203", "phone") };
  // The list holds only a slot tag, and this entry names it as failed, so the page has to fetch
  // the goods itself.
  document.failApp = [`${uuid}.items`];
  const { page } = await open((page) =>
    page.addInitScript((data) => Object.assign(window, { static_data: data }), document),
  );
  await page.locator("[mod-name=pmod-goods-pairs] .goods").first().waitFor();
});

test("with the service down, stored copies give the whole page", async () => {
  marketplace.faults.set(service, { silent: "drop" });
  const { page, requests } = await open();
  await page.getByText("活动说明").waitFor();
  expect(requests.filter((url) => url.includes(storedCopies))).toHaveLength(5);
  expect(page.errors).toEqual([]);
});

test("with the copies gone too, a notice stands", async () => {
  // The answer arrives but is no valid script, a different failure from the dropped connection
  // above.
  marketplace.faults.set(service, { answer: { type: "js", body: "nonsense(" } });
  marketplace.faults.set(storedCopies, { answer: { status: 404 } });
  const { page } = await open();
  await page.getByText("服务竟然出错了").waitFor();
});

test("in the app, what it has fetched ahead is the first screen", async () => {
  const data = JSON.stringify({ url: address, device: "phone" });
  // No `excludes` are given, so this is the answer for a first screen.
  const ahead = await answerCall({ api: service, v: "1.0", data }, { cookies: {}, params: {} });
  const { page, requests } = await open((page) =>
    page.addInitScript((preFetchData) => {
      // Defined on the object itself, where it hides the getter that `navigator` inherits.
      Object.defineProperty(navigator, "userAgent", { value: `${navigator.userAgent} OrvqApp(VNDQ/10.2.0)` });
      const call = (
        plugin: string,
        _method: string,
        _params: object,
        success: Function,
        failure: Function,
      ) => (plugin === "TurboWeb" ? success({ preFetchData }) : failure({ ret: "HY_NO_HANDLER" }));
      Object.assign(window, { TurboWeb: {}, Breezel: { isAvailable: true, call } });
    }, JSON.stringify(ahead)),
  );
  await page.getByText("今日必抢").waitFor();
  // Later screens may still be asked of the service; only requests without received modules would
  // be for the first one.
  expect(requests.filter((url) => url.includes(service) && !modulesReceived(url))).toEqual([]);
});
