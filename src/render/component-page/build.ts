/*
 * Chooses the scripts that the page logger needs on a component page, in an app or outside one,
 * and supplies the timing class.
 */
import log from "../base/log";
import type { CoreBuild } from "../core/builds";
import { appParamsScript, hasContainerBridge, loggerFiles } from "../core/lifecycle/lazy-scripts";
import { PageTiming } from "../core/page-timing";

export const componentBuild: CoreBuild = {
  loggerScripts() {
    const { bridge, client, logger } = loggerFiles("8.6.10");
    const usesConsole = !!window.__useConsoleBridge;
    if (usesConsole) log.i("use console bridge");
    if (window.__inApp === true) {
      return usesConsole || hasContainerBridge()
        ? [appParamsScript, logger]
        : [appParamsScript, bridge, logger];
    }
    // Outside an app the flag alone isn't enough to leave out `bridge`: the container must have
    // one too.
    return usesConsole && hasContainerBridge() ? [client, logger] : [bridge, client, logger];
  },
  Timing: PageTiming,
};
