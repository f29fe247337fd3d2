/*
 * Offers `showSideBar` on the bar's `plugin`, for callers that want the side bar in their page. A
 * call first asks the content service which version to load and which pages and items to leave
 * out, then loads that version's module and renders it. The outcome goes back through the
 * `success` or `error` of the options.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { asArray, asRecord, asString } from "../../../shared/values/objects";
import type { TopBar } from "../kernel";
import { pageConfig } from "../util/environment";
import { jsonp } from "../util/requests";
import { contentUrl } from "../util/urls";

export interface SideBarOptions {
  config?: object;
  /** Items to leave out, besides those that the service names. */
  blackList?: unknown[];
  items?: unknown[];
  success?(): void;
  error?(): void;
}

interface SideBarClass {
  new (settings: object): { render(): void };
  config(settings: object): void;
}

/** "1.0.8" or "1.1-beta", but nothing that leads to other files. */
const isFolderName = (text: string) => /^\w[\w.-]*$/.test(text);

export function startSideBar(bar: TopBar) {
  (bar.plugin ||= {}).showSideBar = showSideBar;
}

function showSideBar(options: SideBarOptions = {}) {
  const { config, blackList, items } = options;
  function report(outcome: "success" | "error") {
    // Both callbacks are optional, and each is called as a method of `options`, so `this` is that
    // object.
    if (typeof options[outcome] === "function") options[outcome]();
  }

  jsonp(contentUrl("/go/rgn/vndq-fp/2014/vndqar.php"), (response) => {
    const { show, page: excludedApps, item: excludedItems, ...rest } = asRecord(response);
    const version = asString(rest.version);
    // A page without an app id counts as "0", so the service can exclude such pages by listing
    // "0".
    const appId = asString(pageConfig().appId) || "0";
    // The version becomes part of the module's path, so "1.0.8" passes while "../x" and an empty
    // text end in `error`.
    if (!isFolderName(version) || !show || asArray(excludedApps).map(asString).includes(appId))
      return report("error");

    pageFramework().use(`vndqc/vndqar/${version}/`, {
      success(_, SideBar: SideBarClass) {
        try {
          if (config) SideBar.config(config);
          new SideBar({
            blackList: [...asArray(excludedItems), ...asArray(blackList)],
            ...(Array.isArray(items) && { items }),
          }).render();
          report("success");
        } catch {
          report("error");
        }
      },
      error: () => report("error"),
    });
  });
}
