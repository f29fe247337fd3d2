import { navigate } from "../../../shared/urls/safe-url";
import { isTrue } from "../../../shared/values/flags";
import { parseSettings, reporting } from "../../common/errors";
import { sdkRecord } from "../../common/records";
import type { Config, ShareCodeClick } from "../../types";
import { callApp } from "../configuration";
import { callFn, type Library } from "../library";
import { canUseShortLink } from "./short-link";

/** A tap inside WeChat: on iOS a universal link gets out of it, elsewhere only the share code does. */
export function rEvokeVndqcode(library: Library) {
  library.events.on("getResponse", (config) => {
    library.functions.set("rEvokeVNDQCode:evokeClick", (argument) => {
      const click = { ...argument };
      const hasOpened = reporting("vcodeEvoke_canUseUlk.check", () => openByLink(library, config, click));
      if (!hasOpened) callFn(library, "rVNDQCodeMask:showVNDQCodeMask", click);
      sdkRecord("vcodeMixEvoke", { trigger: click.trigger }, "CLK");
    });
  });
}

function openByLink(library: Library, config: Config, { trigger, targetUrl, useWxb }: ShareCodeClick) {
  if (!library.env.isIOS || config.targetApp?.name !== "vendaro") return false;
  if (!isTrue(parseSettings(config.extra?.shortlinkUlkConfig).enabled)) return false;

  if (canUseShortLink(config) && config.shortlinkUlkUrl) {
    const attempt = { params: { cbmq_t: Date.now() }, type: "short_ulk", callTarget: "vendaro", trigger };
    sdkRecord("evoke", attempt, "CLK");
    navigate(config.shortlinkUlkUrl);
  } else {
    callApp(library, { targetUrl: targetUrl || config.autoTargetUrl || location.href, trigger, useWxb });
  }
  return true;
}
