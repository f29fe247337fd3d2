/*
 * Starts the page: shares the gateway and the tracker on `window`, renders `Root` into `#root` and
 * then launches the tracker. Without that element, nothing is rendered or launched.
 */
import { h, render } from "../../platform/components";
import * as gateway from "../../service/wrappers/component-gateway-with-signer";
import { asRecord, asString } from "../../shared/values/objects";
import { Root } from "./root";
import { tracker } from "./tracking";

declare global {
  interface Window {
    /** What this script carries, for the other scripts of the page. */
    chimeoPage?: { gateway: typeof gateway; tracker: ReturnType<typeof tracker> };
  }
}

window.chimeoPage = { gateway, tracker: tracker() };

const container = document.getElementById("root");
if (container) {
  render(<Root />, container);
  // Read after `render`, because `Root` may fill `window.$page` on a development host.
  const { spma, spmb } = asRecord(window.$page);
  tracker().launch([asString(spma), asString(spmb)]);
}
