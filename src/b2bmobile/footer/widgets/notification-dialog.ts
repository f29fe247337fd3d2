import { element } from "../../../shared/markup";
import { ageMs } from "../../../shared/storage";
import { getLocal, getSession, setLocal, setSession } from "../../common/storage";
import { recordFooter } from "../records";
import { button, dialogCloseMs, Widget } from "./widget";

/** How often the dialog may show: true for always, or the local key of its last show, with a period in ms. */
export type CacheKey = boolean | string | { key?: string; time?: number } | null;

export interface NotificationDialogOptions {
  id?: string;
  title?: string;
  content?: string;
  sureBtnText?: string;
  cancelBtnText?: string;
  sceneKey?: string;
  /** Once a session, in place of the period. */
  sessionCache?: boolean;
  cacheKey?: CacheKey;
  sureBtnCb?(): void;
  cancelBtnCb?(): void;
}

const defaultPeriodMs = 30 * 86_400_000;
/** A period up to this is taken for a mistake. */
const minPeriodMs = 1000;

function claimPeriod(key: string, periodMs: number) {
  if (ageMs(getLocal(key)) <= periodMs) return false;
  setLocal(key, Date.now());
  return true;
}

/** Says whether the dialog may show now, and if so, counts it as shown. */
function claimShow(id: string, { cacheKey = "", sessionCache }: NotificationDialogOptions) {
  if (cacheKey === true) return true;
  if (sessionCache) {
    if (getSession(id)) return false;
    setSession(id, "showed");
    return true;
  }
  if (typeof cacheKey === "string") return claimPeriod(cacheKey, defaultPeriodMs);
  const { key, time } = cacheKey || {};
  if (key && time) return claimPeriod(key, time > minPeriodMs ? time : defaultPeriodMs);
  console.error("通知授权弹框cacheKey参数： cacheKey.key || cacheKey.time 不能为空");
  return true;
}

/** Explains what notifications are for, before the browser asks. It shows at once, without the popup queue. */
export class NotificationDialog extends Widget {
  constructor(private readonly options: NotificationDialogOptions = {}) {
    super(options.id ?? "notification-dialog");
    const { title = "title", content = "content" } = options;
    const { sureBtnText = "sureBtnText", cancelBtnText = "cancelBtnText" } = options;
    const decline = (event: Event) => {
      event.stopPropagation();
      this.answer("closeDialog", options.cancelBtnCb);
    };
    const accept = () => this.answer("sureDialog", options.sureBtnCb);
    const sure = { id: "notification-dialog-sure", class: "noti-sureBtn footer-main-button" };
    const cancel = { id: "notification-dialog-btn-close", class: "noti-cancelBtn footer-plain-button" };
    this.mount(
      element(
        "div",
        { class: "footer-dialog" },
        element("div", {
          id: "notification-dialog-mask-close",
          class: "footer-dialog-mask",
          onclick: decline,
        }),
        element(
          "div",
          { class: "footer-dialog-box", role: "dialog", "aria-modal": "true", "aria-label": title },
          element("p", { class: "footer-dialog-title" }, title),
          element("p", { class: "footer-dialog-text" }, content),
          element(
            "div",
            { class: "footer-button-row" },
            button({ ...cancel, onclick: decline }, cancelBtnText),
            button({ ...sure, onclick: accept }, sureBtnText),
          ),
        ),
      ),
    );
  }

  private record(action: string) {
    recordFooter("notification", `${action}-${this.options.sceneKey ?? "chat"}`);
  }

  private answer(action: string, callback?: () => void) {
    callback?.();
    this.hide();
    this.record(action);
  }

  show() {
    if (!claimShow(this.id, this.options) || this.showState || !this.element) return this.endTurn();
    this.reveal();
    this.record("showDialog");
  }

  hide() {
    if (this.showState && this.element) this.dismiss(dialogCloseMs);
  }
}
