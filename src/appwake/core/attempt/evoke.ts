import { openAndWatch } from "../../../platform/app-links/open-and-watch";
import { whenLoaded, whenParsed } from "../../../shared/async/page-ready";
import { withTimeout } from "../../../shared/async/with-timeout";
import { isFalse, isTrue } from "../../../shared/values/flags";
import { readSettings } from "../../common/errors";
import { globalConfig } from "../../common/shared-values";
import type { EvokeContext, EvokeRequest } from "../../types";
import type { Library } from "../library";
import { requestShareCode } from "../share-code/request";
import { vendaro } from "../target-apps";
import { createContext, endsInShareCode } from "./context";
import { copyForApp, reportDevice } from "./hand-over";
import { openFromMiniProgram, openThroughContainer, openThroughWechat } from "./host-apps";

/** The visitor is waiting, and systems follow a link to an app only shortly after the tap. */
const maxLoadWaitMs = 800;
/** Nobody waits for an automatic try, but a request that hangs mustn't prevent it. */
const maxAutomaticWaitMs = 3000;

/** One attempt to open an app, up to its outcome. */
export function evoke(library: Library, request: EvokeRequest) {
  const { announce } = library.events;
  const context = createContext(library, request);
  announce("evoke", context);
  if (context.isPrevent()) return;
  library.hasManualAttempt ||= !context.isAuto;
  if (!isClipboardOff(context) && !context.isAuto) leaveTraces(library, context, request);

  const onSuccess = () => announce("evokeSuccess", context);
  const giveUp = () => announce("evokeFail", context);
  const fail = (carryOn: () => void) => {
    announce("beforeEvokeFail", context);
    // Without the app, a universal link leads to a page of its own.
    if (context.isAuto || context.type === "ulk") return;
    if (request.fallback) request.fallback(context);
    else carryOn();
  };

  const method = context.callMethod;
  if (method === "wxb") return openThroughWechat(library, context);
  if (method === "miniapp") return openFromMiniProgram(library, context);
  if (method === "breezel") return openThroughContainer(context, onSuccess, () => fail(giveUp));
  const open = () =>
    openAndWatch(String(context), {
      method,
      // Pages that turn their links into calls of the app leave this one alone.
      linkAttributes: { "ignore-callapp": "true" },
      timeoutMs: context.timeout,
      onSuccess,
      onFailure: () =>
        fail(endsInShareCode(context) ? () => fetchShareCode(library, context).then(giveUp) : giveUp),
    });
  if (method === "iframe" || (method === "alink" && !context.isAuto)) return open();
  // Chromium parses no more of a page that follows a link, and never fires its `load`, even if nothing opens.
  const loaded = new Promise<void>(whenLoaded);
  if (!context.isAuto) return withTimeout(loaded, maxLoadWaitMs, () => {}).then(open);
  const parsed = () => new Promise<void>(whenParsed);
  const harmless = method === "alink" ? withTimeout(loaded, maxAutomaticWaitMs, parsed) : loaded;
  harmless.then(() => library.hasManualAttempt || open());
}

function isClipboardOff({ disableClipboard, evokeExtraParams }: EvokeContext) {
  if (isTrue(disableClipboard) || isFalse(disableClipboard)) return isTrue(disableClipboard);
  return isTrue(readSettings(evokeExtraParams?.sdkConfig, "disableClipboard_JSON.parse").disableClipboard);
}

/** An app that is installed only now finds its way to the target by the clipboard, or by the device's looks. */
function leaveTraces(library: Library, context: EvokeContext, { targetApp }: EvokeRequest) {
  const isVendaro = context.callTarget === "vendaro";
  if (!isVendaro && !context.clipboardCnt) return;
  const { dpsProtocol, dpsPath, dpsTargetUrlKey } = vendaro;
  const target = context.params[targetApp.targetUrlKey];
  const link =
    target && `${dpsProtocol}://${dpsPath}?${dpsTargetUrlKey}=${target}&cbmq_sid=${library.sessionId}`;
  const text = context.clipboardCnt || link;
  if (text) copyForApp(text, context);
  reportDevice(library, context);
}

async function fetchShareCode(library: Library, context: EvokeContext) {
  const vnroCode = await requestShareCode(library, context, "cbmq_manual_fail");
  if (vnroCode) globalConfig().set({ vnroCode, manualFailVCode: true });
}
