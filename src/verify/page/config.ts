import { guarded } from "../../shared/guarded";
import { asString, isPlainObject } from "../../shared/values/objects";
import type { PageTexts } from "../texts/page-texts";
import type { WidgetTexts } from "../texts/widget-texts";
import { environment } from "./environment";

/** What the slider hands over once it has been dragged to its end. */
export interface SliderAnswer {
  data?: unknown;
  csessionid?: string;
  sig?: string;
  success?: PassHandler;
}

export type PassHandler = (text?: string, transport?: XMLHttpRequest, props?: RenderProps) => void;

/** Optional keys of `_config_` and `_custom_config_`. */
interface PageOptions {
  /** Absent: always write markup. True: only where the shell has a `punish-component`. False: never. */
  renderTemplate?: boolean;
  templateName?: string;
  notReport?: boolean;
  canFeedback?: boolean;
  crossSite?: string | number;
  isMiniprogram?: boolean;
  /** The native component's return waits for `sleepTime` seconds. */
  sleepSubmit?: boolean;
  sleepTime?: number | string;

  /** Only the slider, or only a line of notice: for embedding. */
  pureCaptcha?: boolean;
  pureDenyWait?: boolean;
  /** "null" hides the logo, or the copyright line. */
  logo?: string;
  logoLink?: string;
  copyright?: string;
  customImage?: string;
  headerConfig?: { backUrl?: string; isHeaderShow?: boolean };
  qrcodeRenderTo?: string;
  showCenterClose?: boolean;

  appUpgrade?: boolean;
  upgradeHeaderImage?: string;
  upgradeImage?: string;
  upgradeText?: string;
  upgradeUrl?: string;
  upgradeBtnText?: string;
  upgradeBtnColor?: string;

  language?: string;
  languageConfig?: PageTexts;
  languageConfigJson?: Record<string, PageTexts>;
  humanixLanguage?: string;
  humanixLanguageCont?: WidgetTexts;
  humanixLanguageConfigJson?: unknown;
  isCaptchaLanguageI18n?: boolean;

  // A host page's callbacks for the slider
  humanixCallback?(failed: false, answer: SliderAnswer): void;
  preHumanixSubmit?(): void;
  humanixSuccess?: PassHandler;
  humanixFail?(code: unknown): void;
  humanixError?(code: unknown): void;
  ajaxSubmit?(props: RenderProps, answer: SliderAnswer, onSuccess?: PassHandler): void;
}

/** `_config_`, which the server writes for each check. */
export interface PageConfig extends PageOptions {
  action: string;
  /** Selects the widget's container. */
  renderTo: string;
  HMXQTOKENSTR: string;
  HMXQAPPKEY: string;
  /** Host and path prefix of the endpoints. */
  HOST: string;
  PATH: string;
  /** The hidden form's action; that is how the server spells it. */
  FORMACTIOIN: string;
  SNRQSTEP: string;
  /** Identifies the check to the server, as `x5secdata`. */
  SECDATA: string;
}

/** What flows get: defaults, configuration, texts and the custom configuration in one. */
export interface RenderProps extends PageConfig {
  language: string;
  languageConfig: PageTexts;
  isMobile: boolean;
  /** The identifier's markup, and its bare value. */
  uuid: string;
  uuidOrigin?: string;
}

/** A copy of a configuration from the server, with every key that the program can't do without. */
export function readConfig(written: unknown = window._config_): PageConfig {
  const config = isPlainObject(written) ? written : {};
  return {
    ...config,
    action: asString(config.action),
    renderTo: asString(config.renderTo) || "#humanix",
    HMXQTOKENSTR: asString(config.HMXQTOKENSTR),
    HMXQAPPKEY: asString(config.HMXQAPPKEY),
    HOST: asString(config.HOST) || location.host,
    PATH: asString(config.PATH),
    FORMACTIOIN: asString(config.FORMACTIOIN),
    SNRQSTEP: asString(config.SNRQSTEP),
    SECDATA: asString(config.SECDATA),
  };
}

export const customConfig = (): PageOptions => window._custom_config_ ?? {};

/** A copy in which the switches that are meant for phones are off elsewhere. */
export const withoutMobileOptions = <Options extends PageOptions>(options: Options): Options =>
  environment().isMobile ? { ...options } : { ...options, showCenterClose: false, appUpgrade: false };

/**
 * Calls a host page's callback. A configuration made of strings may have anything in its place, and no visitor is to
 * be held up by one that throws.
 */
export function callIfGiven<Args extends unknown[]>(
  callback: ((...args: Args) => void) | undefined,
  ...args: Args
) {
  if (typeof callback === "function") guarded(callback, undefined, ...args);
}

declare global {
  interface Window {
    _config_?: unknown;
    _custom_config_?: PageOptions;
  }
}
