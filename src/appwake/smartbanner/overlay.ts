import { followCovers } from "../../shared/cover-history";
import { holdFocus } from "../../shared/hold-focus";
import { element } from "../../shared/markup";
import { marketplaceDownloadUrl } from "../../shared/settings/app-wake";
import { navigate } from "../../shared/urls/safe-url";
import { record } from "./page-state";

const toastMs = 1500;

let overlay: ReturnType<typeof createOverlay> | undefined;
/** While the overlay is shown. */
let returnFocus: (() => void) | undefined;
let alignHistory: (() => void) | undefined;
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
    navigate(marketplaceDownloadUrl);
  });
  const stay = link("go", "逛逛别的", "#", () => record("download-popup.stay", "CLK"));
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
  return { container, card, opening, actions, stay };
}

function hide() {
  overlay?.container.classList.add("hide");
  returnFocus?.();
  returnFocus = undefined;
  alignHistory?.();
}

function setOpening(isOpening: boolean) {
  overlay?.opening.classList.toggle("hide", !isOpening);
  overlay?.actions.classList.toggle("hide", isOpening);
}

export function showOverlay() {
  overlay ??= createOverlay();
  alignHistory ??= followCovers(() => Number(!!returnFocus), hide);
  setOpening(true);
  overlay.container.classList.remove("hide");
  returnFocus ??= holdFocus(overlay.card, overlay.stay);
  alignHistory();
}

export const showOverlayActions = () => setOpening(false);

export function showToast(text: string) {
  toast ??= document.body.appendChild(element("div", { id: "J_toast_container", role: "status" }));
  toast.textContent = text;
  toast.hidden = false;
  clearTimeout(toastTimer);
  toastTimer = window.setTimeout(() => toast?.setAttribute("hidden", ""), toastMs);
}
