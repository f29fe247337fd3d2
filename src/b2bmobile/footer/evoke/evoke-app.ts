/*
 * Turns a tap on an app element, or the page's own start, into an attempt to open the app. Both
 * ways end in evokeApp, which checks the options, records the click, builds the link to the page
 * and hands it to launch together with what to do if nothing opens. bindEvokeClicks has to run
 * before autoEvoke, because it fills the page id that all records share.
 */
import { navigate } from "../../../shared/urls/safe-url";
import { randomUuid } from "../../../shared/values/random-ids";
import { encodeText } from "../../../shared/values/text-encoding";
import { sendAdPixel } from "../../app-links/ad-pixel";
import { type EvokeOptions, lacksProductId, onAppElementTap, webLinkOf } from "../../app-links/app-elements";
import { currentPageTarget } from "../../app-links/current-page";
import { dynamicLinkBase } from "../../app-links/deep-link";
import { buildPrepage } from "../../app-links/glimpsa";
import { sceneJson } from "../../app-links/scene";
import { separatorFor, toQuery } from "../../common/pairs";
import { type FooterPage, msSincePageStart, strategyBucket } from "../context";
import { recordDownloadApp } from "../records";
import { launch } from "./launch";
import { buildPageChain } from "./page-chain";
import { universalLink } from "./universal-link";

/** The page view's id; on a page without one, made from the first click. */
let pageid: string | undefined;

export function bindEvokeClicks(page: FooterPage) {
  pageid = window.ruverov_pageid;
  onAppElementTap((options) => evokeApp(page, options));
}

/** One attempt without a tap, and so without the store. */
export function autoEvoke(page: FooterPage) {
  const ck = "wap_auto_evoke";
  const target = currentPageTarget(page);
  recordDownloadApp(page, {
    ck,
    action: "evokeTime",
    extra: msSincePageStart(),
    bucket: strategyBucket(),
    pageid,
  });
  evokeApp(page, { ck, page: target.page, schemaParams: target.pageSchema, onlyEvoke: true });
}

/**
 * Decides for both the web page link and the app links whether the previous page is sent along.
 */
const sendsPrepage = ({ siteConfig }: FooterPage) =>
  window.__abTest_traffic_M_returnUrl === "has_prepage" || siteConfig.country === "CN";

function goToWebPage(page: FooterPage, { href, wakeupNeedLogin }: EvokeOptions, prepage: string) {
  // Without a web link the visitor simply stays on the page.
  if (!href) return;
  const link = webLinkOf(href, wakeupNeedLogin);
  navigate(
    prepage && sendsPrepage(page) ? `${link}${separatorFor(link)}prepage1=${encodeText(prepage)}` : link,
  );
}

/** A link that the system itself leads to the app or to the store, where the entry point is to use one. */
function specialLink({ ck, href }: EvokeOptions, dynamicLink: string, pairs: object) {
  // This can be empty for an item without a usable link; evokeApp then falls back to the deep
  // link.
  if (window.useUlkLink && ck === "list_awaken") return universalLink(href, pairs);
  const isWidget = ck === "wap_force_dialog" || ck === "wap_cornerbanner";
  return window.useDynamicEvokeLink && isWidget ? dynamicLink : "";
}

function evokeApp(page: FooterPage, options: EvokeOptions) {
  const { ck, page: appPages = "home", schemaParams = "", cancel, tryWakeup } = options;
  const record = (action: string, extra?: string) => recordDownloadApp(page, { ck, action, extra, pageid });
  // Ends before the click gets an id, so an incomplete target sends no pixel and opens nothing.
  if (lacksProductId(options)) return record("errorPageParams", schemaParams);
  const clickId = randomUuid();
  // Keeps the first value: if the first click has the id c1, later clicks are recorded under
  // TEMP-c1 as well.
  pageid ||= `TEMP-${clickId}`;
  if (tryWakeup) record("tryWakeup");
  // Comes before the return for a cancelled click, so a dismissal is reported too.
  sendAdPixel(Boolean(cancel), ck);
  if (cancel) return record("cancel");

  const scene = sceneJson();
  const chain = buildPageChain(page, appPages, schemaParams);
  // The chain is undefined when the numbers of pages and schemas don't match.
  if (!chain) return;
  // From here on the link has a query, which is why the deep link can go on with a plain "&".
  const schema = `${chain}${separatorFor(chain)}__sceneInfo=${encodeText(scene)}&bucket_id=${strategyBucket()}`;
  const prepage = buildPrepage(page, ck, appPages);
  const sentPrepage = prepage && sendsPrepage(page) ? { prepage1: prepage } : {};
  const source = { ck, cna: page.cna, pageid };
  const deepLink = `${schema}&${toQuery({ cross: "msiteJs", ...source, ...sentPrepage })}`;
  const click = { click_id: clickId, medium_source: "msite" };
  const dynamicLink =
    dynamicLinkBase + toQuery({ schema, ...source, ...page.visitor, ...click, ...sentPrepage });
  const special = specialLink(options, dynamicLink, {
    cross: "msiteJs",
    ...source,
    prepage1: prepage || null,
  });

  record("download");
  // A special link already leads to the store, so it gets no store step of its own, and neither
  // does an attempt without a tap. If both fallbacks were given, launch would take the web page.
  launch(page, special || deepLink, {
    goToWebPage: tryWakeup ? () => goToWebPage(page, options, prepage) : undefined,
    store: special || options.onlyEvoke ? undefined : { dynamicLink, clickId, scene, deepLink: schema },
  });
}
