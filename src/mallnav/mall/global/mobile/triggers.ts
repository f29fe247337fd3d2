import { type Tessel, useModule } from "../../../../platform/tessel/page-framework";
import type { Foreign } from "../../../../shared/foreign";
import { navigate } from "../../../../shared/urls/safe-url";
import { statisticsUrl } from "../../common/environment";
import { pageConfig } from "../../common/page-config";
import type IndicatorClass from "../indicator/indicator";
import type { MallNamespace } from "../namespace";

/** A button of the header, and the other team's module that it opens. */
interface Trigger {
  /** Each is also the name of a window event, by which scripts can press the button. */
  selectors: string[];
  module: string;
  /** Default: the module's id. */
  instanceName?: string;
  logKey: string;
  /** Default: the module itself is the instance. */
  create?(module: Foreign): unknown;
  open(instance: Foreign): void;
  preventsDefault?: boolean;
}

function listTriggers(): Trigger[] {
  const { navTabType, navTabIndex } = pageConfig();
  return [
    {
      selectors: ["#J_GlobalNav"],
      module: "mui/global-nav/index",
      logKey: "lumeriaacti.201504.1001.6",
      open: (navigation) => navigation.open(),
    },
    {
      selectors: ["#J_CitySelector"],
      module: "mui/city-selector/index",
      logKey: "lumeriaacti.201504.1001.5",
      create: (CitySelector) => new CitySelector(),
      open: (selector) => selector.show(),
    },
    {
      selectors: ["#J_Search"],
      module: "mui/searchbar/instance/default-m",
      instanceName: "mui/searchbar/instance/h5",
      logKey: "lumeriaacti.201504.1001.4",
      create(search) {
        search.init();
        return search;
      },
      open(search) {
        if (!search.searchBar) search.set();
        scrollTo(0, 0);
        search.show();
      },
      preventsDefault: true,
    },
    {
      selectors: ["#J_Category", ".categoryTrrigle"],
      module: `mui/nav-tab/${navTabType || (navTabIndex ? "index" : "sync")}`,
      logKey: "lumeriaacti.201504.1001.3",
      open: (panel) => (panel.navUrl || panel.channel) && panel.open(),
    },
  ];
}

/** By then the visitor gets the page back, and, where the button is a link, what it leads to. */
const loadTimeoutMs = 5000;

/** Each module is fetched at the first tap on its button. */
export function armTriggers(framework: Tessel, mall: MallNamespace, Indicator: typeof IndicatorClass) {
  const { globalToolFn: toolkit } = mall;
  const loading = new Set<Trigger>();

  function load(trigger: Trigger, url: unknown) {
    if (loading.has(trigger)) return;
    loading.add(trigger);
    const { module, instanceName = module, create = (value) => value, open } = trigger;
    const indicator = Indicator.getInstance().show();
    // The indicator covers the page, so it goes whatever becomes of the module. The next tap tries again.
    const finish = () => {
      loading.delete(trigger);
      indicator.hide();
    };
    useModule(framework, module, loadTimeoutMs).then(
      (value) => {
        finish();
        toolkit.instanceHandler(instanceName, create(value));
        toolkit.whenInstanceReady(instanceName, (_, instance) => open(instance));
      },
      () => {
        finish();
        navigate(url);
      },
    );
  }

  for (const trigger of listTriggers()) {
    for (const selector of trigger.selectors.filter((selector) => framework.DOM.get(selector))) {
      const press = (event: Event) => {
        if (trigger.preventsDefault) event.preventDefault();
        toolkit.record(statisticsUrl(`/${trigger.logKey}?r${Date.now()}`));
        const instance = mall.instance[trigger.instanceName || trigger.module];
        if (instance) trigger.open(instance);
        else load(trigger, framework.DOM.attr(selector, "href"));
      };
      framework.Event.on(selector, "tap", press);
      framework.Event.on(window, selector, press);
    }
  }
}
