import { AddedDataPages, type DataPage, slotTag } from "../../../devserver/services/page-data/api.ts";
import type { FedataOptions, PageDocument, Screen } from "../../../src/pagedata/api.ts";
import type { openMarketplace, TestPage } from "../../support/index.ts";
import { requested } from "../../support/index.ts";

const clientId = "@orvq/pmod-fedata/index-bundle";
export const pageUrl = "https://pages.lumeria.com/act/spring";
export const service = "pagerecommendservice";
export const slotId = "20261203";
const moduleIds = ["b2", "a1", "a10", "c", "d"];

/** Five modules in three screens; the first and the last have a slot. */
export const describeSpring = (device: string): PageDocument => ({
  device,
  pageInfo: { path: "/act/spring-1234", schemaVersion: "2", jumbrelConfig: { firstScreenModAmount: 2 } },
  modules: moduleIds.map((uuid) => ({ uuid, fullName: "@orvq/pmod-spring" })),
  data: {
    b2: { items: slotTag(slotId, device) },
    a1: { title: "春" },
    a10: {},
    c: {},
    d: { items: slotTag(slotId, device) },
  },
  seed: {},
});

type Kit = ReturnType<typeof openMarketplace>;

export interface Setup extends NonNullable<Parameters<Kit["openBarePage"]>[0]> {
  /** Pages of component modules get the earlier client; "vyxa" is the current one with their libraries. */
  kind?: "markup" | "component" | "vyxa";
  dataPage?: Partial<DataPage>;
}

/** A bare page that the service knows, with the client loaded and all that it needs in the seed. */
export function openSpring({ marketplace, openBarePage }: Kit, setup: Setup = {}) {
  const { kind = "markup", dataPage, before = "", ...bare } = setup;
  const page = { host: "pages.lumeria.com", path: "/act/spring", describe: describeSpring, ...dataPage };
  marketplace.state(AddedDataPages).add({ modulesPerScreen: 2, ...page });
  const libraries =
    kind === "markup"
      ? [
          "mui-gatx/index",
          "mui-cookie/index",
          "mui-fetch/jsonp",
          "mui-mosaiko-dynamic/channel",
          "mui-country-location/index",
        ]
      : ["pcom-gatx/index", "pcom-cookie/index", "pcom-fetch/index", "pcom-dynamic/index"];
  const seed = [...libraries, "mui-mvndq-breezel/index", "pmod-fedata/build-data-service-polyfill"];
  return openBarePage({
    url: pageUrl,
    before: `__renderType = "${kind === "markup" ? "web" : "vyxa"}"; __inApp = ${!!bare.app};
      sent = []; tallyx = { record: (logkey, gmkey, gokey) => sent.push(logkey + "?" + gokey) }; ${before}`,
    body: `<textarea id="local-page-info" hidden>${JSON.stringify(page.describe("phone"))}</textarea>`,
    seed: seed.map((id) => `@orvq/${id}`),
    modules: [clientId],
    pageKind: kind === "component" ? kind : undefined,
    ...bare,
  });
}

/** Starts a client, which stays in the global `client`, and gets its first screen. */
export const firstScreen = (page: TestPage, options: FedataOptions = { useDataService: true }) =>
  page.evaluate<Screen>(`
    client = new modules["${clientId}"].default({ pageUrl: location.href, ...${JSON.stringify(options)} });
    client.getFirstScreenData()`);

/** The later screens, once the client has said "end". */
export const fellowScreens = (page: TestPage) =>
  page.evaluate<Screen[]>(`new Promise((resolve) => {
    const screens = [];
    client.getFellowScreenData((screen) => (screen === "end" ? resolve(screens) : screens.push(screen)), {}, 0);
  })`);

export const idsOf = ({ modules }: Screen) => modules.map(({ uuid }) => uuid).join(" ");

/** The `data` of the page's requests to a gateway API, without those that only fetched a token. */
export const requestsTo = (page: TestPage, api: string): Record<string, unknown>[] =>
  [
    ...new Set(
      page.requestedUrls
        .filter((url) => url.includes(api))
        .map((url) => new URL(url).searchParams.get("data")),
    ),
  ].map((data) => JSON.parse(data ?? ""));

export const fallbackPaths = (page: TestPage) =>
  requested(page, "/bottom/").map((url) => new URL(url).pathname);

/** The page logger's records, after the first screen has been announced. */
export const releaseRecords = (page: TestPage) =>
  page.evaluate<string[]>(`dispatchEvent(new Event("onFirstScreenReady")), sent`);
