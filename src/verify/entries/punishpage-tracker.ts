/*
 * Starts the tracker with the token, the release and a message that names template and action. An
 * action in the page's query wins over the configured one.
 */
import release from "release:punishpage";
import { asRecord, asString } from "../../shared/values/objects";
import { startTracker } from "../page/tracker";
import { checkQuery } from "../page-url";

const config = asRecord(window._config_);
const token = asString(config.HMXQTOKENSTR);
const templateName = window._custom_config_?.templateName ?? "";
const action = checkQuery().action || asString(config.action);

startTracker(
  { c1: token, c2: release, msg: `新版处置模板 ${templateName} ${action}` },
  { uidResolver: () => `${token}__1.1.1` },
);
