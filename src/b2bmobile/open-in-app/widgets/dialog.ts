import { element } from "../../../shared/markup";
import { asArray, asString } from "../../../shared/objects";
import { b2bAppIcon } from "../../../shared/settings/b2b";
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
  close: Element;
}

const ck = "wap_force_dialog";
const appName = "tradelyn App";
const sheetIconSize = 25;
const screenshotSize = 250;

const box = (className: string, label: string, ...content: (Element | false)[]) =>
  element("div", { class: className, role: "dialog", "aria-label": label, dir: "auto" }, ...content);

function standardDialog({ content, buttonContent }: DialogConfig, { open, close }: Controls) {
  const text = content || gourdText(invitationTextKey, defaultInvitation);
  const label = buttonContent || gourdText(openTextKey, "Open");
  return box("call-app-box", text, element("p", {}, text), open(label), close);
}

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

function showDialog(gourd: Gourd, widget: DialogConfig, onClosed?: () => void) {
  const layer = element("div", { class: `call-app-layer${widget.level === "WEAK" ? " call-app-weak" : ""}` });
  const onClose = () => {
    layer.remove();
    onClosed?.();
    recordOffer("cancel", ck, widget.targetUrl);
    sendAdPixel(true, ck);
  };
  const controls: Controls = {
    open: (label) => control({ id: "call-app-dialog-open" }, () => openApp(gourd, ck, widget), label),
    close: control({ id: "call-app-dialog-close", "aria-label": "Close" }, onClose),
  };
  layer.append((widget.level === "MEDIUM" ? mediumDialog : standardDialog)(widget, controls));
  document.body.append(layer);
  recordEvoke({ key: downloadLogKey, action: "expose", ck, extra: sessionNumber(pageViewsKey) });
}

export const evokeDialog: Plugin = (gourd) =>
  gourd.on("ready", ({ wap_force_dialog: widget }) => {
    if (!widget?.enabled) return;
    const queue = window.PopupManager;
    if (!queue) return showDialog(gourd, widget);
    const endTurn = () => queue.hide(forceDialogEntry.id);
    queue.show({ ...forceDialogEntry, show: () => showDialog(gourd, widget, endTurn) });
  });
