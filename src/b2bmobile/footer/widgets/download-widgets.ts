// Neither widget opens the app itself: their controls are app elements, which the page-wide click binding handles.
import { element } from "../../../shared/markup";
import { joinPairs } from "../../../shared/urls/query";
import { appElementClass } from "../../app-links/app-elements";
import type { AppTarget } from "../../app-links/current-page";
import { forceDialogEntry } from "../../app-links/landing";
import { defaultInvitation, invitationTextKey } from "../../common/localized";
import { downloadLogKey, recordLog } from "../../common/log";
import { deviceName } from "../../common/page";
import { setSession } from "../../common/storage";
import { isAndroid } from "../context";
import { countShow } from "../popup-manager";
import { spmOf } from "../records";
import { siteText } from "../texts/lookup";
import { button, closeIcon, dialogCloseMs, forceDialogFrame, Widget } from "./widget";

/**
 * The page and schema inherited from `AppTarget` say what the app should open.
 */
interface CommonOptions extends AppTarget {
  id?: string;
  ck?: string;
}

interface DialogOptions extends CommonOptions {
  /** These two only travel in the exposure record. */
  bucket?: string;
  bucketDetail?: string;
  /** The title. */
  content?: string;
  /** The open control's label. */
  open: string;
}

interface BannerOptions extends CommonOptions {
  openButtonText?: string;
  /** Only travels in the exposure record. */
  isStyle?: string;
}

/**
 * Writes the target on the control itself, since the widgets have no handler of their own that
 * opens the app.
 */
const targetAttributes = (ck: string, { page, pageSchema }: AppTarget) => ({
  "data-ck": ck,
  "data-page": page,
  "data-schema-params": pageSchema,
});

/**
 * The given pairs are spread last, so one named `action` would replace "expose".
 */
const recordExposure = (pairs: object) =>
  recordLog(downloadLogKey, "CLK", joinPairs({ action: "expose", ...pairs }), "GET");

/**
 * Invites the visitor to open the app. It leaves a session mark when shown but doesn't read it, so
 * whoever queues the dialog must decide about repeats.
 */
export class ForceDownloadDialog extends Widget {
  private readonly ck: string;

  constructor(private readonly options: DialogOptions) {
    super(options.id ?? forceDialogEntry.id);
    this.ck = options.ck ?? "wap_force_dialog";
    // The class makes the button an app element; without it a tap would do nothing, as there is no
    // `onclick` here.
    const open = { id: "force-download", class: `footer-main-button ${appElementClass}` };
    // The close icon gets the app element class too, and `data-cancel` tells it from the open
    // button. Closing the dialog is left to its own `onclick`.
    const cancel = {
      id: "force-cancel",
      "data-ck": this.ck,
      "data-cancel": "true",
      onclick: () => this.hide(),
    };
    this.mountOnce(
      forceDialogFrame(
        options.content || siteText(invitationTextKey, defaultInvitation),
        button({ ...open, ...targetAttributes(this.ck, options) }, options.open),
        closeIcon(cancel, appElementClass),
      ),
    );
  }

  show() {
    // Without a mounted element there is nothing to show, so the turn ends before the mark is set
    // or a show is counted.
    if (!this.element) return this.endTurn();
    const { bucket = "old", bucketDetail } = this.options;
    setSession(this.ck, "show");
    this.reveal();
    // `countShow` both counts this show and supplies `extra`, so dropping that field would stop
    // the counting as well. The `ck` sent is fixed, while the position code uses the widget's own.
    recordExposure({
      ck: "wap_force_dialog",
      extra: countShow("downloadApp"),
      device: deviceName(isAndroid()),
      bucket,
      // The reports know it by this spelling.
      buckerDetail: bucketDetail || "v1",
      pageid: window.ruverov_pageid,
      spm: spmOf(this.ck, "expose"),
    });
  }

  hide() {
    this.dismiss(dialogCloseMs);
  }
}

/** Visible as soon as it is made; `show` only counts and records it. */
export class CornerBanner extends Widget {
  constructor(private readonly options: BannerOptions) {
    super(options.id ?? "corner-download-app-wrap");
    // The button carries a fixed `data-ck`; a `ck` in the options changes the exposure record
    // alone.
    const attributes = {
      class: `${appElementClass} app-download cross-corner-download`,
      ...targetAttributes("wap_cornerbanner", options),
    };
    this.mount(element("div", { id: "corner-banner" }, button(attributes, options.openButtonText ?? "Open")));
  }

  show() {
    // A repeated call ends here, so one banner isn't counted twice while it is up.
    if (this.showState || !this.element) return this.endTurn({ remove: true });
    const { ck = "wap_cornerbanner", isStyle } = this.options;
    countShow("downloadApp");
    // Set by hand because `reveal` isn't called for a banner that is visible already. `hide` does
    // nothing until this is true.
    this.showState = true;
    recordExposure({
      ck,
      device: deviceName(isAndroid()),
      isStyle,
      spm: spmOf(ck, "expose"),
      pageid: window.ruverov_pageid,
    });
  }

  hide() {
    if (this.showState && this.element) this.dismiss(dialogCloseMs);
  }
}
