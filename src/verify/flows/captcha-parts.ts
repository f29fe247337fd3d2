// What the four captchas have in common.
import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { assetsHost } from "../../shared/settings/cdn";
import { safeUrl } from "../../shared/urls/safe-url";
import { errorMessage } from "../log-beacon";
import { baseTemplate, type Content, identifierParagraph, markup } from "../page/base-template";
import type { RenderProps } from "../page/config";
import { imageUrl } from "../page/images";
import { refreshHint } from "../texts/choose";
import { flagLinkFailed, flagLinkReady } from "../utils/feedback-flags";
import { loadScript } from "../utils/load-script";
import { log, logCodes } from "../utils/log";
import { reportStep } from "../utils/step-reports";

/**
 * verifyForm gives the form this id and setFormFields finds it by the same one.
 */
export const formId = "hmxq-verify-form";

/** The widget's container, and the identifier below it. */
export const widgetArea = (props: RenderProps, id = "humanix") => [
  element("div", { id, class: "captcha-widget" }),
  identifierParagraph(props, "p-uuid-tips captcha-uuid-tips"),
];

/** The page frame around the image, the tips and a captcha's own content. */
export function captchaPage(props: RenderProps, content: Content[], form?: HTMLElement) {
  const image = element("img", { id: "bg-img", class: "bg-img", src: props.customImage, alt: "" });
  // The function closes over the props of the page drawn last: each call of captchaPage replaces
  // it.
  window.customImageError = (failed) => showFallbackImage(failed, props);
  // The function is looked up when the image fails, so one put on the window later is used too.
  // The source is already set here, but error events arrive in a later task, so this handler is in
  // time.
  image.onerror = () => window.customImageError?.(image);
  const tips = element("div", { class: "warnning-text" }, markup(props.languageConfig["captcha-h5-tips"]));
  return baseTemplate(
    props,
    element(
      "div",
      { class: "bannar" },
      image,
      element("div", { class: "captcha-tips" }, tips, ...content),
      form,
    ),
  );
}

function showFallbackImage(image: HTMLImageElement, { templateName, HMXQTOKENSTR, HMXQAPPKEY }: RenderProps) {
  // The fallback may fail as well; setting it again would then go on without end. `src` reads back
  // as a resolved URL, so only its end is compared.
  if (image.src.endsWith(imageUrl("fallback-134-134"))) return;
  log(templateName ?? "", logCodes.imageFailed, HMXQTOKENSTR, HMXQAPPKEY, image.src);
  image.src = imageUrl("fallback-134-134");
}

/**
 * Builds the form of hidden fields. Those that are empty here can be filled by setFormFields once
 * the form is in the document. `furtherFields` come last and so replace fields of the same name.
 */
export function verifyForm(props: RenderProps, furtherFields?: Record<string, string>) {
  const ids: Record<string, string> = { hmxq_session_id: "hmxq-session-id", hmxq_sig: "hmxq-sig" };
  const fields = {
    hmxq_token: props.HMXQTOKENSTR,
    hmxq_session_id: "",
    hmxq_sig: "",
    x5sec_domain: "",
    x5secdata: props.SECDATA,
    x5step: props.SNRQSTEP,
    ajax: "true",
    hmxq_app_key: props.HMXQAPPKEY,
    ...furtherFields,
  };
  const inputs = Object.entries(fields).map(([name, value]) =>
    element("input", { type: "hidden", name, id: ids[name], value }),
  );
  // When a GET form is submitted, its fields replace the query of the action's URL, so whatever
  // the server needs has to be a field.
  return element("form", { id: formId, action: safeUrl(props.FORMACTIOIN), method: "GET" }, ...inputs);
}

/**
 * An undefined value empties its field, and a name without a field is passed over. Names go into
 * the selector unquoted, so they must be plain identifiers.
 */
export function setFormFields(values: Record<string, string | undefined>) {
  for (const [name, value = ""] of Object.entries(values)) {
    const input = document.querySelector<HTMLInputElement>(`#${formId} [name=${name}]`);
    if (input) input.value = value;
  }
}

/** Where the widget can't be had, its empty place asks for a reload. Returns the hint's element. */
export function showRefreshHint(props: RenderProps) {
  const hint = element("p", { class: "refresh-hint", role: "alert", dir: "auto" }, refreshHint(props));
  // `:empty` keeps the hint out of a container that already holds a widget or an earlier hint. The
  // element returned is then in no document, and removing it does no harm.
  document.querySelector(".captcha-widget:empty")?.append(hint);
  return hint;
}

interface Widget {
  /** On the CDN. */
  path: string;
  /** Stands in the load reports. */
  name: string;
  notReport?: boolean;
}

export function loadWidget({ path, name, notReport }: Widget, props: RenderProps, setUp: () => void) {
  // Kept so that a script which loads after all can take the hint away. That also empties the
  // container again, before `setUp` runs.
  let hint: HTMLElement | undefined;
  const onLoad = () => {
    hint?.remove();
    // If `setUp` throws after it has put something into the container, the error is logged but the
    // hint finds no empty place.
    attempt(setUp, (error) => {
      showRefreshHint(props);
      log(`渲染${name}异常，uuid：${props.HMXQTOKENSTR}，error：${errorMessage(error)}`);
    });
  };
  loadScript(`//${assetsHost}${path}`, onLoad, props, name, notReport, () => {
    hint = showRefreshHint(props);
  });
}

export function reportReady(props: RenderProps, widgetName: string) {
  flagLinkReady();
  reportStep(props, "initSuccess", `${widgetName} init success`);
}

export function reportFailedAttempt(props: RenderProps, message: unknown) {
  flagLinkFailed();
  reportStep(props, "verifyFail", message);
}

declare global {
  interface Window {
    customImageError?(image: HTMLImageElement): void;
  }
}
