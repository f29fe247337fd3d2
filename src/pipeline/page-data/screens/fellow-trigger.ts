import type { PageDocument } from "../../../pagedata/api";
import { withTimeout } from "../../../shared/async/with-timeout";
import { isTrue } from "../../../shared/values/flags";
import type { AbilityContext, Store } from "../../engine/ability-context";

/** The pause before each further screen. */
export const fellowDelayMs = 800;

/** A first render that takes longer waits for code. The second screen's may come before. */
const renderLimitMs = 2000;

/** The end is near when this many viewport heights reach it. */
const nearEndViewports = 1.25;

/**
 * Calls back when it is time for the second screen: after the first render, as soon as the page turns out too
 * short, or the delay has passed, or the visitor scrolls near its end.
 */
export function whenSecondScreenIsDue(
  context: AbilityContext,
  { pageInfo }: PageDocument,
  onDue: () => void,
) {
  const trigger = (reason: string) => {
    showInDebugPanel(`2th screen trigger: ${reason}`);
    onDue();
  };
  const plugin = pageInfo?.plugins?.["mosaiko-plugin-f2etech"];
  if (isTrue(plugin?.enable) && isTrue(plugin?.data?.noFellowPreload)) {
    setTimeout(() => trigger("noFellowPreload"), fellowDelayMs);
    return;
  }
  const armedAt = Date.now();
  const firstRender = new Promise<true>((resolve) => {
    context.hook("afterModuleRender", () => resolve(true), { once: true });
  });
  withTimeout(firstRender, renderLimitMs, () => false).then((isRendered) => {
    if (isRendered) race(armedAt, firstScreenHeightPx(context.store), trigger);
    else trigger("no render");
  });
}

function race(armedAt: number, minHeightPx: number, trigger: (reason: string) => void) {
  const heightPx = document.getElementById("root")?.offsetHeight ?? 0;
  if (heightPx < minHeightPx) return trigger(`height, rh: ${heightPx}, sh: ${minHeightPx}`);

  const finish = (reason: string) => {
    clearTimeout(timer);
    document.removeEventListener("scroll", onScroll);
    trigger(reason);
  };
  const remainingMs = Math.max(0, fellowDelayMs - (Date.now() - armedAt));
  const timer = setTimeout(() => finish(`timer ${fellowDelayMs}, ${remainingMs}`), remainingMs);
  const reachPx = document.documentElement.clientHeight * nearEndViewports;
  const onScroll = () => {
    const { scrollTop, scrollHeight } = document.scrollingElement ?? document.body;
    if (scrollTop + reachPx > scrollHeight) finish("scroll near end");
  };
  document.addEventListener("scroll", onScroll);
}

/** How high the page has to be before it counts as filled. Faster devices get more below the viewport. */
function firstScreenHeightPx(store: Store) {
  const { isIOS, deviceLevel } = store.get("env") ?? {};
  const { clientHeight, clientWidth } = document.documentElement;
  const lowEndAspectRatio = 1.75;
  if (deviceLevel === "low_end") return clientWidth * lowEndAspectRatio;
  const defaultHeightPx = isIOS ? 1624 : 1500;
  const viewports = isIOS || deviceLevel === "high_end" ? 1.5 : 1.2;
  return (clientHeight || defaultHeightPx) * viewports;
}

function showInDebugPanel(text: string) {
  const line = document.createElement("p");
  line.textContent = text;
  document.body.querySelector(".log-view")?.append(line);
}
