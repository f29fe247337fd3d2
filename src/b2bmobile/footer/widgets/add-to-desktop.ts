/*
 * Invites the visitor to put the site on the home screen, with a banner or a dialog.
 * `showAddDesktopPrompt` builds the widget and hands the popup manager a callback that shows it; a
 * tap on its main button then leads to the browser's own prompt. All of this depends on
 * `window.pwaInstallEvent`, without which nothing is built or prompted. Showing and answering are
 * recorded under the widget's `ck`, and marks in session storage remember them.
 */
import { element } from "../../../shared/markup";
import { b2bAppIcon, b2bAppLogo } from "../../../shared/settings/b2b";
import { sessionStore } from "../../../shared/storage";
import { defaultInvitation } from "../../common/localized";
import { getLocal, setLocal, setSession } from "../../common/storage";
import { countShow } from "../popup-manager";
import { recordFooter } from "../records";
import { pwaText, siteText } from "../texts/lookup";
import { promptToInstall } from "./install-prompt";
import { button, closeIcon, dialogCloseMs, forceDialogFrame, Widget } from "./widget";

interface CommonOptions {
  id?: string;
  /** Names the widget's records and its mark in session storage. */
  ck?: string;
  bucket?: string;
  content?: string;
  sureCB?(): void;
  cancelCB?(): void;
}

interface BannerOptions extends CommonOptions {
  notNowButton?: string;
  viewInAppButton?: string;
  imageUrl?: string;
}

interface DialogOptions extends CommonOptions {
  /** Outside the bucket "old": "v1" has the logo, "v2" a cancel button in place of the close icon. */
  bucketDetail?: string;
  openButtonText?: string;
  cancelButtonText?: string;
  logoImg?: string;
}

const bannerCloseMs = 450;

/**
 * Holds what the banner and the dialog share: the exposure and the two answers. A subclass mounts
 * its own controls, ties them to `accept` and `decline`, and decides in `show` whether to call
 * `expose`.
 */
abstract class AddDesktopWidget extends Widget {
  constructor(
    id: string,
    protected readonly ck: string,
    private readonly options: CommonOptions,
  ) {
    super(id);
  }

  abstract hide(): void;

  protected expose() {
    countShow("addDesktop");
    this.reveal();
    recordFooter(this.ck, "expose");
  }

  protected accept() {
    this.hide();
    // Called directly within the tap, because browsers want a user gesture for the install prompt.
    // It isn't awaited, so the click is recorded whatever the visitor then chooses.
    this.options.sureCB?.();
    recordFooter(this.ck, "click");
    this.countTap("newAddDesktop-user-tap-sure");
  }

  protected decline() {
    this.hide();
    this.options.cancelCB?.();
    recordFooter(this.ck, "hide");
    // For the banner this replaces the "true" that `show` has stored; either value keeps it from
    // showing again in this session.
    setSession(this.ck, Date.now());
    this.countTap("newAddDesktop-user-tap-cancel");
  }

  private countTap(key: string) {
    // The counts are kept in local storage and so add up over sessions. A missing or unreadable
    // count is taken as 0, and the first tap stores 1.
    if (this.options.bucket === "new") setLocal(key, (Number(getLocal(key)) || 0) + 1);
  }
}

class AddDesktopBanner extends AddDesktopWidget {
  private readonly icon: HTMLImageElement;

  constructor(options: BannerOptions = {}) {
    super(options.id ?? "add-to-desktop-wrap", options.ck ?? "smartbanner", options);
    const { imageUrl = b2bAppIcon, notNowButton = "NOT NOW", viewInAppButton = "Add now" } = options;
    // The address waits in `data-src`, so the image isn't fetched before the banner shows.
    this.icon = element("img", { id: "download-app-img", class: "app-logo", "data-src": imageUrl, alt: "" });
    this.mount(
      this.icon,
      element("p", {}, options.content ?? "Add to desktop for quick access."),
      button({ id: `${this.id}-cancel`, class: "app-not-now", onclick: () => this.decline() }, notNowButton),
      button({ id: `${this.id}-sure`, class: "app-download", onclick: () => this.accept() }, viewInAppButton),
    );
    // Has to follow `mount`, since the position is set on the mounted element.
    this.keepAbovePageBars();
  }

  /**
   * Places the banner at 6rem above an action bar, at 56px where the global footer's tab bar is,
   * and otherwise at the bottom edge.
   */
  private keepAbovePageBars() {
    const setBottom = (offset: string) => this.element?.style.setProperty("bottom", offset);
    const followActionBar = (isShown: unknown) => setBottom(isShown ? "6rem" : "0");
    followActionBar(window.__bottomAction);
    window.Vulpiro?.$emitter?.on("BOTTOM_POSITION_CHANGED", ({ show }) => {
      // The listener outlives the banner; this check keeps it from moving one that isn't showing.
      if (this.showState) followActionBar(show);
    });
    if (!document.getElementById("__globalFooter__")) return;
    const clearTabBar = () => setBottom("56px");
    window.addEventListener("HEADER_IS_READY", clearTabBar);
    // The header may have been ready before the listener was added. The presence of this function
    // is taken as the sign of that, and the banner moves at once.
    if (window.reRenderHeaderAndFooter) clearTabBar();
  }

  show() {
    // A mark from an earlier show or a refusal, a banner already up, or a missing element each end
    // the turn without an exposure being counted.
    if (sessionStore.get(this.ck) || this.showState || !this.element) return this.endTurn({ remove: true });
    this.expose();
    setSession(this.ck, "true");
    // Leaves the loading to the page's lazy loader where there is one, and otherwise copies the
    // address over directly.
    if (window.__lazyload) window.__lazyload.observeIntersection(this.icon);
    else this.icon.src = this.icon.dataset.src ?? "";
  }

  hide() {
    if (this.showState && this.element) this.dismiss(bannerCloseMs);
  }
}

class AddDesktopDialog extends AddDesktopWidget {
  constructor(options: DialogOptions) {
    super(options.id ?? "add-to-desktop-force-wrap", options.ck ?? "wap_force_dialog", options);
    const {
      bucket = "old",
      openButtonText = "Open",
      cancelButtonText = "Cancel",
      logoImg = b2bAppLogo,
    } = options;
    // The bucket "old" gives "v2" whatever the detail says. The bucket "new" without a detail
    // gives "v1", while a detail such as "v3" gets the close icon but no logo.
    const variant = bucket === "old" ? "v2" : options.bucketDetail || "v1";
    // Shared by the cancel button and the close icon, so refusing works the same in both variants.
    const cancel = { id: "force-cancel", onclick: () => this.decline() };
    this.mountOnce(
      forceDialogFrame(
        options.content ?? defaultInvitation,
        variant === "v1" && element("img", { class: "footer-dialog-logo", src: logoImg, alt: "Tradelyn" }),
        button(
          { id: "force-download", class: "footer-main-button", onclick: () => this.accept() },
          openButtonText,
        ),
        variant === "v2"
          ? button({ ...cancel, class: "footer-plain-button" }, cancelButtonText)
          : closeIcon(cancel),
      ),
    );
  }

  show() {
    if (!this.element) return this.endTurn();
    // This mark goes under the widget's id, while `decline` writes under `ck`. Neither is read
    // here, so an earlier show doesn't stop the dialog.
    setSession(this.id, "show");
    this.expose();
  }

  hide() {
    this.dismiss(dialogCloseMs);
  }
}

async function install(module: string) {
  // Checked again at the tap, which may come long after the widget was queued.
  if (!window.pwaInstallEvent) return;
  // "successed" is how the reports spell it.
  recordFooter(module, (await promptToInstall(window.pwaInstallEvent)) ? "successed" : "cancelled");
}

/** Queues the banner ("smart") or the dialog, if the browser has offered to install the site. */
export function showAddDesktopPrompt(kind = "smart", bucket = "old", bucketDetail?: string) {
  if (!window.pwaInstallEvent) return;
  const content = pwaText("PWA_homepage_Wanttovisitoursite", "Want to visit our site instantly?");
  const add = pwaText("PWA_addnow", "Add now");
  const cancel = siteText("msite-cross-wap-forcebanner-open-cancel-new", "Cancel");
  // Any kind other than "smart" gives the dialog.
  const widget =
    kind === "smart"
      ? new AddDesktopBanner({
          ck: "add-to-desktop-dialog",
          bucket,
          content,
          viewInAppButton: add,
          notNowButton: cancel,
          sureCB: () => install("smartbanner"),
        })
      : new AddDesktopDialog({
          ck: "add-to-desktop-force-dialog",
          bucket,
          bucketDetail,
          content,
          openButtonText: add,
          cancelButtonText: cancel,
          sureCB: () => install("force"),
        });
  // The widget is built by now but shows when its turn comes. Without a popup manager it is never
  // shown.
  window.PopupManager?.show({ id: widget.id, priority: 2, groupId: "addDesktop", show: () => widget.show() });
}
