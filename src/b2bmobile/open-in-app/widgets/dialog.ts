/*
 * Shows the dialog that invites the visitor to open the app. On "ready" the plugin either queues
 * it with the page's popup manager or, where there is none yet, shows it at once and claims a turn
 * later. `showDialog` creates the two controls and passes them to a layout function, which only
 * decides where they go. Closing gives back what showing took: the layer, the focus and the turn
 * in the queue.
 */
import { holdFocus } from "../../../shared/hold-focus";
import { element } from "../../../shared/markup";
import { b2bAppIcon } from "../../../shared/settings/b2b";
import { asArray, asString } from "../../../shared/values/objects";
import { sendAdPixel } from "../../app-links/ad-pixel";
import { forceDialogEntry } from "../../app-links/landing";
import { defaultInvitation, invitationTextKey, openTextKey } from "../../common/localized";
import { downloadLogKey } from "../../common/log";
import { sessionNumber } from "../../common/storage";
import { recordEvoke, recordOffer } from "../tracker";
import type { DialogConfig, Gourd, Plugin } from "../types";
import { control, image, openApp } from "./controls";
import { pageViewsKey } from "./dialog-rule";
import { gourdText } from "./texts";

interface Controls {
  open(label: string): Element;
  close: HTMLElement;
}

const ck = "wap_force_dialog";
const appName = "tradelyn App";
/**
 * `image` asks for the first ready size that is at least double: 25 gives 50, while 250 needs 500
 * and gets 640.
 */
const sheetIconSize = 25;
const screenshotSize = 250;

const box = (className: string, label: string, ...content: (Element | false)[]) =>
  element("div", { class: className, role: "dialog", "aria-label": label, dir: "auto" }, ...content);

/**
 * The text is both the paragraph and the dialog's accessible name. Empty strings in the
 * configuration fall back to the localized texts as well.
 */
function standardDialog({ content, buttonContent }: DialogConfig, { open, close }: Controls) {
  const text = content || gourdText(invitationTextKey, defaultInvitation);
  const label = buttonContent || gourdText(openTextKey, "Open");
  return box("call-app-box", text, element("p", {}, text), open(label), close);
}

/**
 * Without screenshots their row is left out altogether. With them it gets a `tabindex`, since
 * images alone offer the keyboard nothing to focus.
 */
function mediumDialog(widget: DialogConfig, { open, close }: Controls) {
  const title = widget.titleContent || appName;
  const icon = image(widget.appIcon || b2bAppIcon, sheetIconSize);
  const screenshots = asArray(widget.iconList).map((url) => image(asString(url), screenshotSize));
  return box(
    "call-app-sheet",
    title,
    element("div", { class: "call-app-title" }, icon, element("b", {}, title), close),
    element("p", { dir: "auto" }, widget.content || appName),
    screenshots.length > 0 && element("div", { class: "call-app-screenshots", tabindex: 0 }, ...screenshots),
    open(widget.buttonContent || "Install"),
  );
}

/**
 * Does nothing on a page without a popup manager.
 */
const endTurn = () => window.PopupManager?.hide(forceDialogEntry.id);

function showDialog(gourd: Gourd, widget: DialogConfig) {
  // Just "WEAK" leaves the rest of the page usable. A missing or unknown level gives the standard
  // dialog, as a modal one.
  const isModal = widget.level !== "WEAK";
  // `onClose` can be named here because function declarations are hoisted. It reads `layer` and
  // `returnFocus` only on a tap, when both have been assigned.
  const controls: Controls = {
    open: (label) => control({ id: "call-app-dialog-open" }, () => openApp(gourd, ck, widget), label),
    close: control({ id: "call-app-dialog-close", "aria-label": gourdText("close", "Close") }, onClose),
  };
  const dialog = (widget.level === "MEDIUM" ? mediumDialog : standardDialog)(widget, controls);
  dialog.setAttribute("aria-modal", String(isModal));
  const layer = element("div", { class: `call-app-layer${isModal ? "" : " call-app-weak"}` }, dialog);
  document.body.append(layer);
  // Comes after the layer is appended, because an element outside the document can't take focus.
  const returnFocus = isModal ? holdFocus(dialog, controls.close) : undefined;
  recordEvoke(gourd, { key: downloadLogKey, action: "expose", ck, extra: sessionNumber(pageViewsKey) });
  return layer;

  // Opening the app doesn't come through here: the dialog then stays until the visitor closes it.
  function onClose() {
    layer.remove();
    returnFocus?.();
    endTurn();
    recordOffer(gourd, "cancel", ck, widget.targetUrl);
    sendAdPixel(true, ck);
  }
}

export const evokeDialog: Plugin = (gourd) =>
  gourd.on("ready", ({ wap_force_dialog: widget }) => {
    if (!widget?.enabled) return;
    const enqueue = (show: () => void) => window.PopupManager?.show({ ...forceDialogEntry, show });
    // The manager decides when `show` runs, so nothing is built or recorded before the dialog's
    // turn.
    if (window.PopupManager) return enqueue(() => showDialog(gourd, widget));
    const layer = showDialog(gourd, widget);
    // The footer may come later. Its popups then wait for the dialog that is on screen.
    document.addEventListener("POPUP_MANAGER_READY", () => {
      // A dialog closed in the meantime must not take a turn, as no later close would end it. The
      // empty `show` is enough for one that is already visible.
      if (layer.isConnected) enqueue(() => {});
    });
  });
