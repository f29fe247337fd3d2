import type { Tessel } from "../../../platform/tessel/page-framework";
import { whenBack } from "../../../shared/departure";
import { mallTestDomain } from "../../../shared/settings/mall";
import { globalMallDomain, mallDomain } from "../../../shared/settings/sites";
import { asArray, asRecord, isObject } from "../../../shared/values/objects";
import { createSiteNavConfig } from "../common/account-urls";
import { isDaily, isHttps } from "../common/environment";
import { addLogin, marketplaceStatusUrl } from "../common/login";
import { isMobilePage, pageConfig } from "../common/page-config";
import { initialState, watchMainReady } from "../common/state";
import { coreModules, createToolkit } from "./toolkit";

/** Modules that version 1.4 of the framework has given up. */
const movedModules = {
  sizzle: { alias: "node" },
  calendar: { alias: "gallery/calendar-deprecated/1.0/" },
  datalazyload: { alias: "gallery/datalazyload/1.1/" },
  switchable: { alias: "gallery/switchable/1.3.1/" },
  imagezoom: { alias: "gallery/imagezoom/1.0/" },
  waterfall: { alias: "gallery/waterfall/1.0/" },
  flash: { alias: "gallery/flash/1.0/" },
};

/** Configures the framework, fills the mall's namespace, asks who the visitor is, and starts the global modules. */
export function bootstrap(framework: Tessel, namespace: object) {
  configure(framework);
  const state = Object.assign(namespace, initialState());
  const urls = createSiteNavConfig();
  const events = { _elCont: {}, _siteNavConfig: urls, ...framework.EventTarget };
  const login = addLogin(events, state, {
    getScript: (...args) => framework.getScript(...args),
    getCookie: (name) => framework.Cookie.get(name),
    statusUrl: marketplaceStatusUrl(),
  });
  const toolkit = createToolkit(framework, state, events, urls);
  const isLumeria = [mallDomain, globalMallDomain, mallTestDomain].some((domain) =>
    location.hostname.includes(domain),
  );
  const environment = {
    ...asRecord(asRecord(namespace).environment),
    isLumeria,
    isDaily: isDaily(),
    isHttps: isHttps(),
  };
  Object.assign(namespace, { environment, globalToolFn: toolkit, Global: login });
  // Slots that other modules fill.
  pageConfig().lumeriaConfig = { commonJS: { miniBag: {} } };
  watchMainReady(events);

  function useIfDeclared(id: string) {
    if (framework.Env.mods[id]) framework.use(id);
  }
  toolkit.safeUse(coreModules, () => {
    framework.log("::global::begin use global module");
    if (!isMobilePage()) useIfDeclared("mui/global-pc");
  });
  function askWhoHasCome() {
    if (!isMobilePage() && !document.getElementById("J_TSiteNav")) return;
    login._initLoginStatus();
    if (!isMobilePage() || pageConfig().needMemberInfoMobile) login._initMemberInfo();
  }
  framework.ready(() => {
    askWhoHasCome();
    useIfDeclared("mui/globalmodule/global-mod");
  });
  // The browser may have kept the page while the visitor signed in or out elsewhere.
  whenBack(() => {
    login._forgetVisitor();
    askWhoHasCome();
  });
}

function configure(framework: Tessel) {
  const { loadedCss, seed, removeGlobalAlias } = pageConfig();
  for (const id of asArray(loadedCss)) framework.add(`${id}`, () => {});
  if (isObject(seed)) framework.config(seed);
  // Versions are written "1.40" and "1.4.14", and compared as strings.
  const { version } = framework;
  const hasMovedModules = version >= "1.40" || version.replace(/\./g, "") >= "140";
  if (hasMovedModules && !removeGlobalAlias) framework.config({ modules: movedModules });
}
