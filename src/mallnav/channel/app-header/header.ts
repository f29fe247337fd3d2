// Brings the import channel's own header to life: back, more, share, and its background once the page is scrolled.
import { requireDefault } from "../../../platform/require-modules";
import { callBridge } from "../../../shared/apps/call-bridge";
import { importShareImage } from "../../../shared/settings/channel-modules";
import { navigate } from "../../../shared/urls/safe-url";

/**
 * The third parameter is the `this` that the callback needs.
 */
type OnFirstScreen = (callback: () => void, argument: object, context: unknown) => void;

const bindDelayMs = 50;
/**
 * Exactly 10 pixels still counts as the top.
 */
const topZonePx = 10;
const pullThresholdPx = 100;

const { userAgent } = navigator;
/**
 * Looks the element up at each call, and gives null where the header lacks it.
 */
const inHeader = (selector: string) =>
  document.querySelector<HTMLElement>(`.pmod-mosaiko-jinkou-header ${selector}`);

/** Constructs what a module exports. A module that can't be had costs only its feature. */
const construct = <Instance extends object>(id: string, ...args: object[]) =>
  requireDefault<new (...args: object[]) => Instance>(id).then((Class) => new Class(...args), console.error);

/**
 * Constructing it starts everything. `isAtTop` remembers the last known side of the threshold, so
 * that the header's class changes only on crossing it.
 */
class ImportHeaderController {
  private isAtTop = true;

  constructor(private onFirstScreenReady: OnFirstScreen) {
    this.render();
  }

  render() {
    // The method is handed over unbound and uses `this`, hence the controller as context.
    this.onFirstScreenReady(this.addLateFeatures, {}, this);
    // Without a back button after the delay, neither clicks nor scrolling are bound.
    setTimeout(() => inHeader("#gobackBtn") && this.bindEvents(), bindDelayMs);
  }

  initTopAction() {
    construct("@orvq/pmod-mosaiko-lumeria-import-top-navigation-action/no-index");
  }

  bindEvents() {
    const onClick = (selector: string, act: () => void) =>
      inHeader(selector)?.addEventListener("click", (event) => {
        // Keeps a link from being followed, so that `act` alone decides what happens.
        event.preventDefault();
        act();
      });
    onClick("#gobackBtn", goBack);
    onClick("#more-icon", toggleMenu);
    onClick("#shareBtn", share);
    window.onscroll = () => this.followScrolling();
  }

  private addLateFeatures() {
    // iOS bounces by itself, and a tab view scrolls inside.
    if (!/iPhone|iPad|iPod/i.test(userAgent) && !document.querySelector(".pmod-mosaiko-import-tab-view")) {
      construct("@orvq/mui-h2-refresh/index", { threshold: pullThresholdPx });
    }
    this.initTopAction();
  }

  private followScrolling() {
    const isAtTop = window.pageYOffset <= topZonePx;
    // Stands before the early return, so that a menu opened further down the page also closes on
    // the next scroll.
    if (!isAtTop) inHeader(".more-wrapper")?.style.setProperty("display", "none");
    if (isAtTop === this.isAtTop) return;
    this.isAtTop = isAtTop;
    document.querySelector(".mosaiko-jinkou-merged-header")?.classList.toggle("has-background", !isAtTop);
  }
}

/**
 * Tries the first tab's address, and then the two app bridges, with `history.back()` as the
 * innermost fallback.
 */
function goBack() {
  // There, the tabs replace each other in the history, so "back" is the first tab.
  const cameFromHome =
    /iPhone|iPad|iPod/.test(userAgent) &&
    /OrvqApp\(VNDQ\/[\d.]+\)/i.test(userAgent) &&
    location.href.includes("__through_zy_index=true");
  const homeUrl =
    cameFromHome && document.querySelector(".pmod-mosaiko-jinkou-bottom-bar .item")?.getAttribute("href");
  // A missing address, or a `navigate` that returns false, leads on to the bridges.
  if (homeUrl && navigate(homeUrl, { replace: true })) return;
  callBridge("LMRBZQWindow", "back", {}, undefined, () =>
    callBridge("WebAppInterface", "pop", {}, undefined, () => history.back()),
  );
}

function toggleMenu() {
  const menu = inHeader(".more-wrapper");
  // The computed style is read because a stylesheet may hide the menu while its inline style is
  // still empty.
  if (menu) menu.style.display = getComputedStyle(menu).display === "none" ? "block" : "none";
}

/**
 * The content is gathered at the click, so title and address are those of that moment.
 */
async function share() {
  const content = {
    title: document.title,
    comment: "买进口，上Lumeria Global！",
    url: location.href,
    picUrl: importShareImage,
  };
  // `construct` gives undefined when the module can't be loaded, and then nothing pops up.
  (await construct<{ popup(): void }>("@orvq/mui-share/index", content))?.popup();
}

window.require?.(
  ["@orvq/mui-import-solution/webbased/onload"],
  (onload: { default: OnFirstScreen }) => new ImportHeaderController(onload.default),
);
