import type { Library } from "../library";
import { ruleManualFailVndqcode } from "../share-code/copied-popup";
import { rEvokeVndqcode } from "../share-code/evoke-click";
import { rVNDQCodeMask } from "../share-code/wechat-mask";
import { rEvokeFailDefault } from "./after-failure";
import { rEvokeParamCommon, rLumeriaEquity } from "./link-params";
import { rAdlume, rLumeriaSearch, rPrefetch } from "./target-url";
import { rTracker } from "./tracker";
import { rWechatUi } from "./wechat-guide";

/** The handlers of one event run in this order, and before those of plugins. */
export const rules: ((library: Library) => void)[] = [
  rTracker,
  rEvokeParamCommon,
  rAdlume,
  rLumeriaSearch,
  rLumeriaEquity,
  rEvokeFailDefault,
  rWechatUi,
  rPrefetch,
  rVNDQCodeMask,
  rEvokeVndqcode,
  ruleManualFailVndqcode,
];
