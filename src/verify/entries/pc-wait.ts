/*
 * Draws the identifier as a QR code and adds a feedback link that carries it, then starts the
 * tracker. Without an identifier, only the tracker starts.
 */
import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { getUUIDValue } from "../page/identifier-value";
import { startTracker } from "../page/tracker";
import { feedbackUrl, requestedBase } from "../utils/feedback-url";

const uuid = getUUIDValue();
if (uuid) {
  const container = document.getElementById("qrcode");
  const { QRCode } = window;
  // QRCode must be on the window by now; a failed drawing costs neither link nor tracker.
  if (container && QRCode) attempt(() => new QRCode(container, { text: uuid, width: 80, height: 80 }));
  const href = feedbackUrl(requestedBase() ?? location.origin, `uuid=${encodeURIComponent(uuid)}&type=3`);
  const link = element("a", { href, target: "_blank", rel: "noopener" }, "点我反馈 >");
  document.getElementById("feedback")?.append(link);
}
startTracker({ c1: uuid, msg: "sentrel通用 cdn PC-等待 webapp" });
