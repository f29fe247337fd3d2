import type { AbilityContext, Store } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";

const delay = 800;

/**
 * Calls back when it is time for the second screen: once the page stands, and then as soon as the first one
 * doesn't fill the window, or a moment has passed, or the visitor comes near its end.
 */
export function whenSecondScreenIsDue(
  context: AbilityContext,
  { pageInfo }: PageDocument,
  callback: () => void,
) {
  const trigger = (reason: string) => {
    showInDebugPanel(`2th screen trigger: ${reason}`);
    callback();
  };
  const plugin = pageInfo?.plugins?.["mosaiko-plugin-f2etech"];
  if (String(plugin?.enable) === "true" && String(plugin.data?.noFellowPreload) === "true") {
    setTimeout(trigger, delay, "noFellowPreload");
    return;
  }
  const armed = Date.now();
  context.hook("afterModuleRender", () => raceFrom(armed, firstScreenPixels(context.store), trigger), {
    once: true,
  });
}

function raceFrom(armed: number, budget: number, trigger: (reason: string) => void) {
  const height = document.getElementById("root")?.offsetHeight ?? 0;
  if (height < budget) return trigger(`height, rh: ${height}, sh: ${budget}`);

  const end = (reason: string) => {
    clearTimeout(timer);
    document.removeEventListener("scroll", watchScroll);
    trigger(reason);
  };
  const rest = Math.max(0, delay - (Date.now() - armed));
  const timer = setTimeout(end, rest, `timer ${delay}, ${rest}`);
  const ahead = document.documentElement.clientHeight * 1.25;
  const watchScroll = () => {
    const { scrollTop, scrollHeight } = document.scrollingElement ?? document.body;
    if (scrollTop + ahead > scrollHeight) end("scroll near end");
  };
  document.addEventListener("scroll", watchScroll);
}

/** How high the page has to be, in pixels, before it counts as filled. */
export function firstScreenPixels(store: Store) {
  const { isIOS, deviceLevel } = store.get("env") ?? {};
  const { clientHeight, clientWidth } = document.documentElement;
  if (deviceLevel === "low_end") return clientWidth * 1.75;
  return (clientHeight || (isIOS ? 1624 : 1500)) * (isIOS || deviceLevel === "high_end" ? 1.5 : 1.2);
}

function showInDebugPanel(text: string) {
  const line = document.createElement("p");
  line.textContent = text;
  document.body.querySelector(".log-view")?.append(line);
}
