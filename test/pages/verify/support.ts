import type { FrameLocator, Page } from "playwright";
import { Checks, type Demand, endpointFolder } from "../../../devserver/services/verification/checks.ts";
import { eventually, openMarketplace, type PageOptions, type TestPage } from "../../support/index.ts";

export const protectedUrl = "https://verify.vendaro.com/act/deals";

export const seesProtectedPage = (page: Page) => page.getByRole("heading", { name: "今日特价" }).waitFor();

export async function feedbackUrl(check: Page | FrameLocator, id = "snrq-feedback-btn") {
  return (await check.locator(`#${id}`).getAttribute("href")) ?? "";
}

export function openVerification() {
  const tools = openMarketplace();
  const { marketplace, openPage, openBarePage } = tools;
  const entries = (path: RegExp) => marketplace.records.find({ path }).flatMap((record) => record.entries);

  return {
    ...tools,
    entries,
    /** The types of the step reports, sorted. Without the cookie test's: its cookie expires at once by `page.clock`. */
    steps: () =>
      entries(/_\/report$/)
        .map(({ type }) => type)
        .filter((type) => type !== "cookiesDisabled")
        .sort(),
    logs: (pid = "wardeloPunish") => entries(/fsp\.1\.1/).filter((entry) => entry.pid === pid),

    /** Starts a check that has a page of its own. Only there do the URL's parameters tell of the check. */
    checkUrl(demand: Demand, query = "") {
      const { id } = marketplace.state(Checks).start(demand, "/act/deals");
      return `${protectedUrl}${endpointFolder}punish?x5secdata=${id}&${query}`;
    },

    /** Opens the protected page, for which the edge makes this demand. */
    openCheck(
      demand: Demand,
      { query = "", ...options }: Parameters<typeof openPage>[1] & { query?: string } = {},
    ) {
      marketplace.faults.set(`/act/deals${query}`, { verification: demand });
      return openPage(protectedUrl + query, options);
    },

    /** A page whose gateway request meets this demand. Its `outcome` is the last result, `messages` what frames posted. */
    async openOverlay(demand: Demand, options?: PageOptions): Promise<TestPage> {
      marketplace.faults.set("/1.0/?", { refusal: "robotCheck", verification: demand });
      const before = `messages = []; addEventListener("message", ({ data }) => messages.push(JSON.parse(data)))`;
      const page = await openBarePage({
        url: "https://www.vendaro.com/bare",
        before,
        scripts: ["gatx-newer"],
        ...options,
      });
      await page.evaluate(
        `void lib.gatx.request({ api: "gatx.common.getTimestamp", v: "1.0" }, ({ ret }) => outcome = ret[0])`,
      );
      return page;
    },
  };
}

export const requestSucceeds = (page: Page) =>
  eventually(() => page.evaluate("window.outcome")).toBe("SUCCESS::调用成功");
