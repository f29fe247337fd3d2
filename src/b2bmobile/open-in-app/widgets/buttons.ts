/*
 * Puts the buttons that open the app at the end of the body, and the tag for Safari's banner into
 * the head. The button plugins wait for "ready", whose payload holds their widget's configuration,
 * while the banner needs none and goes in at "start". Both buttons share `showButton`, and a tap
 * hands the same widget on to `openApp`.
 */
import { element } from "../../../shared/markup";
import { appStoreId, b2bAppIcon } from "../../../shared/settings/b2b";
import { defaultInvitation, invitationTextKey, openTextKey } from "../../common/localized";
import { recordOffer } from "../tracker";
import type { ButtonConfig, Gourd, Plugin } from "../types";
import { control, image, openApp } from "./controls";
import { gourdText } from "./texts";

interface Look {
  id: string;
  iconSize: number;
  label: string;
}

/**
 * The id serves as the class too, so a style sheet can use either. The exposure is recorded after
 * the button is in the page.
 */
function showButton(gourd: Gourd, ck: string, widget: ButtonConfig, { id, iconSize, label }: Look) {
  const onTap = () => openApp(gourd, ck, widget);
  document.body.append(
    control({ id, class: id, style: widget.cssStyle }, onTap, image(b2bAppIcon, iconSize), label),
  );
  recordOffer(gourd, "expose", ck, widget.targetUrl);
}

export const evokeButton: Plugin = (gourd) =>
  gourd.on("ready", ({ wap_cornerbanner: widget }) => {
    if (!widget?.enabled) return;
    const label = gourdText(openTextKey, "Open");
    showButton(gourd, "wap_cornerbanner", widget, { id: "call-app-button", iconSize: 26, label });
  });

export const evokeBottomButton: Plugin = (gourd) =>
  gourd.on("ready", ({ wap_bottom_banner: widget }) => {
    // An empty `content` counts as missing and gives way to the localized invitation.
    if (!widget?.enabled) return;
    const label = widget.content || gourdText(invitationTextKey, defaultInvitation);
    showButton(gourd, "wap_bottom_banner", widget, { id: "call-app-bottom-button", iconSize: 33, label });
  });

/** Safari's own banner for the app. */
export const iosShowDefaultBanner: Plugin = (gourd) =>
  gourd.on("start", () => {
    const content = `app-id=${appStoreId}`;
    // An `init` that was blocked has been here before.
    if (document.querySelector(`meta[content="${content}"]`)) return;
    document.head.append(element("meta", { name: "apple-itunes-app", content }));
  });
