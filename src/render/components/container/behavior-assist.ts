// Tells the app that the visitor has entered the page, and starts the behaviour SDK after the first screen.
import { loadBridgeLibrary } from "./bridge-library";

interface BehaviorSdk {
  init(options: { leaveUploadName: string }): void;
}

const ignore = () => {};

export async function sendPageEnter() {
  if (!window.__inApp) return;
  if (!(await loadBridgeLibrary())) return console.log("require mui-mvndq-breezel error");
  const scene = `${location.protocol}//${location.hostname}${location.pathname}`;
  const record = { bizId: "", scene, bizArgs: "" };
  window.Breezel?.call2?.("VNDQUserActionJSBridge.commitEnter", record, ignore, ignore);
}

function startSdk() {
  window.require?.(["@orvq/pcom-behavior-js/index"], {
    success: (sdk: BehaviorSdk) => setTimeout(() => sdk.init({ leaveUploadName: "huichang" })),
    error: ignore,
  });
}

sendPageEnter().catch(ignore);
window.addEventListener("onFirstScreenReady", startSdk);

export default { sendPageEnter };
