import { delay } from "../../shared/async/with-timeout";
import type { AbilityContext } from "../engine/ability-context";
import { createErrorNotice, errorPageTimeoutMs, isBlank } from "../shared/error-notice";
import { expectsFurtherScreen } from "../shared/further-screens";
import { lacksAllCode } from "../shared/missing-code";

/** How long the notice is held back while late code or the next screen may still bring a floor. */
const graceMs = 6000;

/**
 * Shows the error notice while missing code leaves the page blank: that of a step, or of all its modules.
 * Floors that come after all replace it. Returns the check to run after each pass.
 */
export function guardAgainstBlankPage(context: AbilityContext, guardsErrorPage = false) {
  const { store } = context;
  let hasRendered = false;
  let notice: HTMLElement | undefined;
  /** The page's empty blocks, some as high as the screen, which would stand beside the notice. */
  const emptyBlocks: HTMLElement[] = [];
  context.hook("beforeModuleRender", () => {
    notice?.remove();
    for (const element of emptyBlocks.splice(0)) element.style.removeProperty("display");
  });
  context.hook("afterModuleRender", () => {
    hasRendered = true;
  });

  function lacksCode() {
    const modules = store.get("pageData.modules");
    if (!hasRendered || !modules) return true;
    return lacksAllCode(store) || (modules.length > 0 && !store.get("moduleRows"));
  }

  async function check() {
    if (context.departure?.isUnderWay()) await context.departure.stay();
    const root = document.getElementById("root");
    if (!root || !lacksCode() || !isBlank(root)) return;
    for (const element of Array.from(root.querySelectorAll<HTMLElement>(":scope > *"))) {
      element.style.display = "none";
      emptyBlocks.push(element);
    }
    root.append((notice ??= createErrorNotice()));
  }

  if (guardsErrorPage) {
    window.addEventListener("pushTubeError", ({ detail }) => {
      // A tab that has lost its data says the same. The page has its own then.
      const isPageLost = !store.get("pageData.modules")?.length;
      if (isPageLost && detail.code === "tubes_data-ability_fetchScreenDataError")
        setTimeout(check, errorPageTimeoutMs);
    });
  }

  let grace: Promise<void> | undefined;
  return (isCodeOverdue: boolean) => {
    if (!lacksCode()) return;
    const mayRecover = isCodeOverdue || (hasRendered && expectsFurtherScreen(store));
    if (mayRecover) (grace ??= delay(graceMs)).then(check);
    else check();
  };
}
