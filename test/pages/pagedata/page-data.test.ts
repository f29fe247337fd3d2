/*
 * Opens a whole page of the marketplace and judges it by what a visitor sees, next to the data
 * requests it made. The open helper attaches its request listener, runs the test's preparation and
 * only then navigates, so that early requests are noted and init scripts are in place. From such a
 * request, modulesReceived reads how far the page had come.
 */
import { expect, test } from "vitest";
import { callApi } from "../../../devserver/services/gateway/call-api.ts";
import { screenDocument } from "../../../devserver/services/page-data/documents.ts";
import { slotTag } from "../../../devserver/services/page-data/slots.ts";
import { inTime, openMarketplace, type TestPage } from "../../support/index.ts";

const { marketplace, newPage } = openMarketplace();

const pageUrl = "http://pages.vendaro.com/act/winter";
const service = "gatx.lumeria.jumbrel.core.service.route.pagerecommendservice";
const fallbackHost = "jumbrel.orvqcdn.com";

/** Opens the page and notes its requests to the page-data service and for fallback files. */
async function open(prepare: (page: TestPage) => unknown = () => {}) {
  const page = await newPage();
  const requests: string[] = [];
  page.on("request", (request) => {
    // Decoded first, because modulesReceived looks for plain quotes and semicolons in the query.
    const url = decodeURIComponent(request.url());
    if (url.includes(service) || url.includes("/bottom/")) requests.push(url);
  });
  await prepare(page);
  await page.goto(pageUrl);
  return { page, requests };
}

/** How many modules the page has when it sends the request. */
function modulesReceived(url: string) {
  // An excludes of "a1;b2" gives 2. A request without the list, or with an empty one, gives 0,
  // which stands for the first screen.
  const ids = /"excludes":"([^"]+)"/.exec(url)?.[1];
  return ids ? ids.split(";").length : 0;
}

test("screens follow each other, and a list that the service could not get is refilled", async () => {
  const { page, requests } = await open();
  await page.getByText("活动说明").waitFor();
  await page.getByText("阿克苏冰糖心苹果").waitFor();
  // The counts expected below grow by the size of each screen: 6, 3, 3 and 1 modules, and the
  // request that names 13 brings the rest.
  const received = requests.filter((url) => url.includes(service)).map(modulesReceived);
  // A first visit asks twice for its first screen: it has no token yet.
  expect(received).toEqual([0, 0, 6, 9, 12, 13]);
  expect(requests.filter((url) => url.includes("/bottom/"))).toHaveLength(1);
  expect(page.errors).toEqual([]);
});

test("what the service could not get for the first screen is there at the first render", async () => {
  const document = (await screenDocument({ device: "phone", excludes: [] }))!;
  const { uuid } = document.modules!.find(({ fullName }) => fullName.endsWith("goods-pairs"))!;
  // The list of one module is swapped for a slot tag and its path is noted in failApp, which marks
  // it as data the service could not get. The client has to fill it before the first render.
  document.data![uuid!] = { items: slotTag("20261203", "phone") };
  document.failApp = [`${uuid}.items`];
  const { page } = await open((page) =>
    page.addInitScript((data) => Object.assign(window, { static_data: data }), document),
  );
  await page.locator("[mod-name=pmod-goods-pairs] .goods").first().waitFor();
});

test("with the service down, fallback files give the whole page", async () => {
  marketplace.faults.set(service, { silent: "drop" });
  const { page, requests } = await open();
  await page.getByText("活动说明").waitFor();
  // Five documents serve five screens: these are the counts 0, 6, 9, 12 and 13 of the first test,
  // without its repeated first request.
  expect(requests.filter((url) => url.includes(fallbackHost))).toHaveLength(5);
  expect(page.errors).toEqual([]);
});

test("with the fallback files gone too, the notice shows", async () => {
  marketplace.faults.set(service, { response: { type: "js", body: "nonsense(" } });
  marketplace.faults.set(fallbackHost, { response: { status: 404 } });
  const { page } = await open();
  await page.getByText("服务竟然出错了").waitFor();
});

test("in the app, its prefetch is the first screen", async () => {
  const data = { url: pageUrl, device: "phone" };
  const prefetched = await callApi(marketplace, { api: service, data });
  const { page, requests } = await open((page) =>
    page.addInitScript((preFetchData) => {
      // navigator.userAgent has no setter, so the app's name is added by defining the property
      // anew; the template reads the old value first.
      Object.defineProperty(navigator, "userAgent", { value: `${navigator.userAgent} OrvqApp(VNDQ/10.2.0)` });
      // A call to another plugin is answered with a failure, so the page isn't left waiting for a
      // bridge that stays silent.
      const call = (
        plugin: string,
        _method: string,
        _params: object,
        success: Function,
        failure: Function,
      ) => (plugin === "TurboWeb" ? success({ preFetchData }) : failure({ ret: "HY_NO_HANDLER" }));
      Object.assign(window, { TurboWeb: {}, Breezel: { isAvailable: true, call } });
    }, JSON.stringify(prefetched)),
  );
  await page.getByText("今日必抢").waitFor();
  // Requests for later screens are allowed; one without excludes would mean that the prefetch
  // wasn't used.
  expect(requests.filter((url) => url.includes(service) && !modulesReceived(url))).toEqual([]);
});

test("a module whose file comes after all others takes its place on the page", async () => {
  const floors = (page: TestPage) =>
    page
      .locator("[mod-name^=pmod-]")
      .evaluateAll((all) => all.map((floor) => floor.getAttribute("mod-name")));
  const { page: complete } = await open();
  await complete.getByText("活动说明").waitFor();
  const expected = await floors(complete);

  const release = marketplace.faults.hold("pmod-coupon-strip");
  const page = await newPage({ clock: "running" });
  // By default goto waits for the load event, which a held file can put off, so the test goes on
  // as soon as the navigation is committed.
  await page.goto(pageUrl, { waitUntil: "commit" });
  await inTime(page, () => page.getByText("活动说明").count()).toBe(1);
  expect(await floors(page)).toEqual(expected.filter((name) => name !== "pmod-coupon-strip"));
  release();
  await page.locator("[mod-name=pmod-coupon-strip]").waitFor();
  expect(await floors(page)).toEqual(expected);
});
