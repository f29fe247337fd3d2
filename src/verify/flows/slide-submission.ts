import { attempt } from "../../shared/guarded";
import { parseQuery } from "../../shared/urls/query";
import { asRecord, asString, valueAt } from "../../shared/values/objects";
import { canFeedback } from "../page/action-names";
import { type PassHandler, type RenderProps, readConfig, type SliderAnswer } from "../page/config";
import { environment } from "../page/environment";
import { endpointMarker } from "../page-url";
import { handlePass } from "../utils/pass-cookie";
import { endpointUrl, getSubmitPathPrefix, request } from "../utils/request";
import { formId, setFormFields } from "./captcha-parts";
import { extractConfig } from "./extract-config";
import type { RenderAnew } from "./flow";

/** The first requests on a line that is just back often fail. */
const lineSettlingMs = 1000;

/** A host page's success function. Once given, it stands in for the page's own handling for good. */
let hostPassHandler: PassHandler | undefined;

const form = () => document.querySelector<HTMLFormElement>(`#${formId}`);

/** Sends the answer with the hidden form. */
export function submit({ csessionid, sig }: SliderAnswer) {
  setFormFields({ hmxq_session_id: csessionid, hmxq_sig: sig });
  form()?.submit();
}

/** Sends the hidden form to the slide endpoint. */
export function formSubmit(props: RenderProps, answer: SliderAnswer) {
  form()?.setAttribute("action", slideRequest(props, answer).url);
  form()?.submit();
}

export function ajaxSubmit(
  props: RenderProps,
  answer: SliderAnswer,
  onSuccess: PassHandler | undefined,
  time: number | undefined,
  renderAnew: RenderAnew,
) {
  if (typeof onSuccess === "function") hostPassHandler = onSuccess;
  const onPass: PassHandler = hostPassHandler ?? ((_text, transport) => handlePass(transport, props));
  const { success: onAnswered = onPass } = answer;

  function handleResponse(text: string, transport: XMLHttpRequest) {
    if (text.includes("Deny from x5")) return onAnswered(text, transport, props);
    if (text.includes("window._config_")) return askAgain(text, renderAnew);
    const response: unknown = JSON.parse(text);
    const { rgv587_flag: needsAnotherCheck, url } = asRecord(response);
    if (needsAnotherCheck) goToCheck(props, asString(url));
    else if (valueAt(response, "result", "code") === 0) onPass(text, transport, props);
    else onAnswered(text, transport, props);
  }

  // Whatever goes wrong ends like a pass: without the cookie, the server will only ask again.
  const { url, data } = slideRequest(props, answer);
  const send = () =>
    request({
      url,
      data: { ...data, ...(time && { ts: time }) },
      sign: true,
      success: (text, _xml, transport) =>
        attempt(
          () => handleResponse(text, transport),
          () => onPass(text, transport, props),
        ),
      error(status) {
        // Without a connection there is nothing to return to but the browser's error page.
        if (status || navigator.onLine) onPass();
        else addEventListener("online", () => setTimeout(send, lineSettlingMs), { once: true });
      },
    });
  send();
}

function slideRequest(props: RenderProps, answer: SliderAnswer) {
  const { isLandscape } = environment();
  const url = endpointUrl(props, "slide");
  const data = { slidedata: JSON.stringify(answer.data), x5secdata: props.SECDATA };
  if (!location.pathname.includes("x5secdata%3D"))
    return { url, data: isLandscape ? { ...data, landscape: 1 } : data };
  // A page whose own query came in its path stands behind something that drops queries.
  const query = `slidedata=${data.slidedata}&x5secdata=${data.x5secdata}${isLandscape ? "&landscape=1" : ""}`;
  return { url: `${url}/${encodeURIComponent(query)}`, data };
}

/** The response is a new verification page. */
function askAgain(page: string, renderAnew: RenderAnew) {
  const written = extractConfig(page);
  // The shell's own script, which would copy this, doesn't run.
  written.humanixLanguage = parseQuery(location.search).hmxqLanguage || written.humanixLanguage;
  const config = readConfig(written);
  config.canFeedback ??= canFeedback(config.action);
  window._config_ = { ...written, canFeedback: config.canFeedback };
  setFormFields({ x5secdata: config.SECDATA, hmxq_app_key: config.HMXQAPPKEY });
  renderAnew(config);
}

/** Only what follows the marker is taken from the response: host and prefix stay the page's own. */
function goToCheck(props: RenderProps, url: string) {
  const start = url.indexOf(endpointMarker);
  if (start < 0) throw new Error("not a verification URL");
  const native = environment().isInNativeSdk ? "&native=1" : "";
  location.replace(`${getSubmitPathPrefix(props)}/${url.slice(start)}${native}`);
}
