// The smart banner's loader is another team's script. It knows whether and how to offer the marketplace's app.

/** What the loader means to do on this page view. */
export interface BannerControl {
  isShow?: boolean;
  /** Open the app without being asked. */
  isInvoke?: boolean;
  autoLinkKey?: string;
}

/** The banner's texts and settings for one kind of page. */
interface BannerSettings {
  href?: string;
  theme?: { banner?: { elID?: string } };
  position?: string;
  showCB?(this: { smartDom: HTMLElement }): void;
  /** The visitor has closed the banner. */
  hideCB?(): void;
}

export interface CallUp {
  redirect(
    force: boolean,
    options?: { href: string; not2h5: boolean; redirectUrl: string; callback(hasOpened: boolean): void },
  ): void;
}

export interface SmartBanner {
  getBizText(pageCode: string): BannerSettings;
  /** Shows the banner and opens the app, as far as the control says so. */
  sbLogic(settings: BannerSettings): void;
  getInstance(options: object): CallUp;
}

export interface SmartBannerLoader {
  init(options: { bizKey: string; pageCode: string; params?: object }): void;
  ready(callback: (banner: SmartBanner, control?: BannerControl) => void): void;
}

declare global {
  interface Window {
    "@orvq/lib-smartbanner-plus-loader"?: SmartBannerLoader;
    /** The loader calls it before its `ready` callbacks; it may lower the control's flags. */
    smbInvokeControlDecorator?(control: BannerControl): void;
  }
}
