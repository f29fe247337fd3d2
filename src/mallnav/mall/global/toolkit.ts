import type { Callback } from "../../../platform/tessel/module-system";
import type { Tessel } from "../../../platform/tessel/page-framework";
import type { Foreign } from "../../../shared/foreign";
import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { asArray, valueAt } from "../../../shared/values/objects";
import type { SiteNavConfig } from "../common/account-urls";
import { createFragmentClient, fragmentTimeoutSeconds } from "../common/fragments";
import { createInstanceRegistry } from "../common/instances";
import { createLazyRunner, type SmartLazy } from "../common/lazy-runner";
import { pageConfig } from "../common/page-config";
import type { MallEvents, MallState } from "../common/state";
import { commonToolkit } from "../common/toolkit";

export const coreModules = "dom, event, cookie, ua";

export type GlobalToolkit = ReturnType<typeof createToolkit>;

/** `VNDQ.globalToolFn`: the common toolkit, reaching the page through the framework. */
export function createToolkit(framework: Tessel, state: MallState, events: MallEvents, urls: SiteNavConfig) {
  const query = framework.unparam(location.search.slice(1));
  const instances = createInstanceRegistry(state, events);
  const runLazily = createLazyRunner({ debounce: (trigger) => framework.buffer(trigger) });

  function safeUse(modules: string | string[], callback?: Callback) {
    // Older frameworks know "io" as "ajax". Their versions are compared as strings.
    framework.use(
      framework.version < "1.40" ? `${modules}`.replace(/(^|[,\s])io(?=$|[,\s])/, "$1ajax") : modules,
      callback,
    );
  }
  const whenReady = (callback: () => void) => safeUse(coreModules, () => framework.ready(callback));
  const smartLazy: SmartLazy = (...args) => whenReady(() => runLazily(...args));

  return {
    ...commonToolkit(urls),
    /** For modules that hand over what others log. */
    withoutSecrets,
    safeUse,
    smartLazy,
    instanceHandler(name: string, instance: unknown) {
      whenReady(() => instances.instanceHandler(name, instance));
    },
    whenInstanceReady(name: string, callback: (framework: Tessel, instance: Foreign) => void) {
      whenReady(() => instances.whenInstanceReady(name, (instance) => callback(framework, instance)));
    },
    requestFragment: createFragmentClient((url, jsonpCallback, complete) =>
      safeUse("io", (_, request: Tessel["IO"]) =>
        request({
          url,
          data: { zvh_callback: true },
          dataType: "jsonp",
          scriptCharset: "utf-8",
          jsonpCallback,
          timeout: fragmentTimeoutSeconds,
          complete,
        }),
      ),
    ),
    /** The page must not show the mini bag. */
    isInBlacklist() {
      const blacklist = asArray(valueAt(pageConfig(), "lumeriaConfig", "commonJS", "miniBag", "blacklist"));
      return blacklist.some((part) => location.href.includes(`${part}`)) || query.frm === "lumeriatiyan";
    },
  };
}
