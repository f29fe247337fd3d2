import { whenLoaded } from "../../shared/page-ready";
import { appCode, callContainer, isAppleLike } from "./container";
import { connection } from "./page-fields";
import { wholeNow } from "./page-state";

/** What the app container tells about the device; nothing until it has answered. */
const device: Record<string, string> = {};

/** What each record gets when it is pushed. */
export const momentFields = () => ({
  network: device.type || connection().effectiveType,
  deviceModel: device.platform,
  utdid: device.utdid,
  logSeq: wholeNow(),
  origin_url: location.href,
});

export function readDevice() {
  askContainer();
  // The bridge library may come with a later script.
  whenLoaded(() => setTimeout(askContainer));
}

function askContainer() {
  ask("type", "BZQNetwork", "getNetworkType");
  if (isAppleLike()) ask("platform", "BZQNativeDetector", "getModelInfo");
  if (appCode() === "VNDQ") ask("utdid", "VNDQDeviceInfo", "getUtdid");
}

function ask(member: string, service: string, method: string) {
  const keep = (answer: Record<string, string>) => {
    device[member] = answer[member]!;
  };
  if (!device[member]) callContainer(service, method, {}, keep);
}
