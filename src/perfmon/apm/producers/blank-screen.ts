import { whenIdle } from "../../../shared/async/idle";
import { randomId } from "../core/identity";
import { caught, debug, warn } from "../core/log";
import type { Sdk } from "../core/sdk";
import { blankScore } from "./blank-score";
import { uploadScreenshot } from "./screenshot";

/** Looks at the page once, some seconds after the SDK has become ready. */
export function scheduleBlankCheck(sdk: Sdk) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const checkWhenIdle = () => whenIdle(() => requestAnimationFrame(() => caught(() => check(sdk))));
  sdk.bus.on("send_on_ready", () => {
    clearTimeout(timer);
    timer = setTimeout(checkWhenIdle, sdk.config.blankConfig.blank_timeout);
  });
  debug("白屏采集模块初始化正常");
}

function check(sdk: Sdk) {
  if (sdk.sampling.state("blank") === "N") return debug("白屏日志未被采样,已忽略");
  const { blank_target, blank_timeout, screenshot, X, Y } = sdk.config.blankConfig;
  const root = blank_target ? document.querySelector(blank_target) : document.body;
  if (!root) return;
  const score = blankScore(root, Y);
  const screen_id = score < X ? randomId() : "";
  if (score < Y) sdk.collect("blank", { score, blank_target, blank_timeout, screen_id });
  if (screen_id && screenshot) uploadScreenshot(sdk, screen_id).catch(warn);
}
