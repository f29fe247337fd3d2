import type { Tessel } from "../../../../platform/tessel/page-framework";
import type { Foreign } from "../../../../shared/foreign";
import { guarded } from "../../../../shared/guarded";
import { pageConfig } from "../../common/page-config";
import type { GlobalToolkit } from "../toolkit";

/** Another team's module that runs without being asked for. */
interface Control {
  module: string;
  isWanted: unknown;
  create(module: Foreign): unknown;
}

function listControls({ DOM }: Tessel): Control[] {
  const { openPushWindow, openBacktop } = pageConfig();
  return [
    {
      module: "mui/tabs/sticky",
      isWanted: DOM.get("#navigator"),
      create(StickyTabs) {
        const tabs = new StickyTabs("#navigator");
        tabs.init();
        return tabs;
      },
    },
    { module: "mui/pushwindow/index", isWanted: openPushWindow, create: (pushWindow) => pushWindow() },
    {
      module: "mui/backtop/",
      // iPhones scroll to the top at a tap on the status bar.
      isWanted: openBacktop && DOM.hasClass("#mallPage", "mui-global-detector-android"),
      create: (backTop) => backTop.init({ bottom: 60, right: 10 }),
    },
  ];
}

export function startControls(framework: Tessel, toolkit: GlobalToolkit) {
  const controls = listControls(framework).filter(({ isWanted }) => isWanted);
  if (!controls.length) return;
  framework.use(
    controls.map(({ module }) => module),
    (_, ...values) => {
      for (const [index, { module, create }] of controls.entries())
        guarded(() => toolkit.instanceHandler(module, create(values[index])), undefined);
    },
  );
}
