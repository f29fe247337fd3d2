import type { Screen } from "../../../pagedata/api";
import type { AbilityContext } from "../../engine/ability-context";
import { gatewayClient } from "../../engine/ability-modules";
import { messageOf, pushTubeError } from "../../shared/tube-error";
import { type DataOptions, requestUrl, screenRequestOptions } from "../data-options";
import type { DataSources } from "../request/data-sources";
import { prepareGateway } from "../request/gateway-settings";

interface TabRequest extends DataOptions {
  // For a tab's further screens, as the page's own requests have them.
  fri?: string;
  excludes?: string;
}

interface TabLoader {
  /** Empty until the gateway client has loaded. */
  gatx?: AbilityContext["gatx"];
  /** One screen of a tab's page; nothing after a failure. A tab has no fallback document. */
  getPageData(options?: TabRequest): Promise<Screen | undefined>;
}

/** With `ignoresForcedUrl`, a tab's URL is sent as it is given, whatever the page forces for itself. */
export type TabLoaderClass = new (settings?: { ignoresForcedUrl?: boolean }) => TabLoader;

const refuse = (what: string) => () => Promise.reject(new Error(`the tab loader has no ${what}`));

/** The class that gets the data of the pages inside a page's tabs. */
export const createTabLoader = (sources: DataSources): TabLoaderClass =>
  class TabDataLoader {
    gatx?: AbilityContext["gatx"];

    constructor(private settings: { ignoresForcedUrl?: boolean } = {}) {
      window.require?.([window.__supportsES6 ? `${gatewayClient}-es6` : gatewayClient], (client) => {
        this.gatx = client.request ?? client.default.request;
      });
    }

    async getPageData(options: TabRequest = {}) {
      try {
        const { fri, excludes } = options;
        const url = this.settings.ignoresForcedUrl ? options.url : requestUrl(options);
        prepareGateway(options.gatxConfig);
        return await sources.requestPageData(
          {
            gatx: this.gatx ?? refuse("gateway client yet"),
            jsonp: refuse("fallback"),
            departure: window.vndq?.departure,
          },
          { url, fri, excludes },
          { ...screenRequestOptions(options, sources.build), disablePrefetch: true },
        );
      } catch (error) {
        console.error("err", error);
        pushTubeError({
          code: "tubes_data-ability_fetchScreenDataError",
          message: messageOf(error) || "fetchScreenDataError",
        });
        return undefined;
      }
    }
  };
