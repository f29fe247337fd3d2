import { holdFocus } from "../../shared/hold-focus";
import { element } from "../../shared/markup";
import { marketplaceDownloadUrl } from "../../shared/settings/app-wake";
import { navigate } from "../../shared/urls/safe-url";
import { record } from "./page-state";

const toastMs = 1500;

let overlay: ReturnType<typeof createOverlay> | undefined;
/** While the overlay is shown. */
let returnFocus: (() => void) | undefined;
let toast: HTMLElement | undefined;
let toastTimer: number | undefined;

function createOverlay() {
  const link = (name: string, text: string, href: string, onTap: () => void) => {
    function onclick(event: Event) {
      event.preventDefault();
      hide();
      onTap();
    }
    return element("a", { class: name, href, onclick }, text);
  };
  const opening = element("p", { class: "opening", role: "status" }, "正在打开手机Vendaro...");
  const download = link("download", "下载手机Vendaro", marketplaceDownloadUrl, () => {
    record("download-popup.download", "CLK");
    // In place of the overlay's entry in the history
    navigate(marketplaceDownloadUrl, { replace: true });
  });
  const stay = link("go", "逛逛别的", "#", () => {
    record("download-popup.stay", "CLK");
    history.back();
  });
  const actions = element("div", { class: "actions hide" }, download, stay);
  const text = "此功能需要访问客户端才能使用";
  const card = element(
    "div",
    { role: "dialog", "aria-modal": "true", "aria-label": text },
    element("p", {}, text),
    opening,
    actions,
  );
  const container = element("div", { id: "J_callup_container", class: "callup-container" }, card);
  document.body.append(container);
  addEventListener("popstate", hide);
  return { container, card, opening, actions, stay };
}

function hide() {
  overlay?.container.classList.add("hide");
  returnFocus?.();
  returnFocus = undefined;
}

function setOpening(isOpening: boolean) {
  overlay?.opening.classList.toggle("hide", !isOpening);
  overlay?.actions.classList.toggle("hide", isOpening);
}

/** The overlay is an entry of the history, so that Back closes it. */
export function showOverlay() {
  overlay ??= createOverlay();
  setOpening(true);
  overlay.container.classList.remove("hide");
  if (returnFocus) return;
  returnFocus = holdFocus(overlay.card, overlay.stay);
  history.pushState(history.state, "");
}

export const showOverlayActions = () => setOpening(false);

export function showToast(text: string) {
  toast ??= document.body.appendChild(element("div", { id: "J_toast_container", role: "status" }));
  toast.textContent = text;
  toast.hidden = false;
  clearTimeout(toastTimer);
  toastTimer = window.setTimeout(() => toast?.setAttribute("hidden", ""), toastMs);
}
