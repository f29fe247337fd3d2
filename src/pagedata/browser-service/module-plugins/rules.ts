/*
 * Asks rule services which modules, or which page, suit the visitor, and changes the draft
 * accordingly. `ruleFilter` sends the conditions of each module in one batch and removes those
 * answered with false. `pageRules` judges target pages first and looks at modules only if no page
 * fits, since a redirect replaces the whole draft. The two read a missing answer differently: the
 * first keeps the module, the second removes it.
 */
import { isFalse } from "../../../shared/values/flags";
import { asRecord, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { moduleKey } from "../../page-document";
import { pluginModuleId, removeModules } from "../draft";
import { askCube, callService, debugLog, enabledRules, redirect } from "../services";
import type { Context, ModulePlugin } from "../types";

/** Drops the modules that the older rule service turns off for this visitor and time. */
export const ruleFilter: ModulePlugin = {
  name: "mosaiko-plugin-dzvqcube",
  async handle({ data }, draft, context) {
    debugLog(context, "plugin:mosaiko-plugin-dzvqcube");
    const enabled = enabledRules(data?.modules);
    if (!enabled.size) return;
    const rules: UnknownRecord = {};
    for (const id of draft.modules.map(moduleKey)) {
      const { startTime, endTime, ruleId } = enabled.get(id) ?? {};
      // An unset time adds no field, so the rule holds only the conditions that are configured. An
      // entry with just the rule id "7" becomes `{ rules: "7" }`, and a module without conditions
      // is left out of the batch.
      const rule = { ...asRecord(startTime && { startTime }), ...asRecord(endTime && { endTime }) };
      if (ruleId) rule.rules = ruleId;
      if (Object.keys(rule).length) rules[id] = rule;
    }
    const response = await callService(context, {
      __interface: "com.vendaro.dzvqcube.client.dt.service.DtRuleService",
      __method: "batchExecuteRule",
      __argTypes: ["java.lang.String", "java.util.Map"],
      __args: [JSON.stringify(rules), visitorOf(context)],
      appId: "dzvqcube",
    });
    debugLog(context, "---dzvqcube-start---", draft, response);
    // Only an explicit false removes a module. Given "false" for B and true for C, B goes, while
    // modules without an answer stay.
    draft.removedModuleIdsMap = removeModules(draft, (module) =>
      isFalse(valueAt(response.data, pluginModuleId(module))),
    );
    debugLog(context, "---dzvqcube-end---", draft.modules);
  },
};

function visitorOf(context: Context) {
  const field = (name: string) => context[name] ?? "";
  return {
    userId: field("userId"),
    utdid: field("utdid"),
    localIp: field("ip"),
    userNick: field("usernick"),
    ttid: field("ttid"),
    lat: field("latitude"),
    lng: field("longitude"),
    version: field("appVersion"),
  };
}

/** Leads the visitor to the page of the first rule that fits them, or else drops the modules whose rules don't. */
export const pageRules: ModulePlugin = {
  name: "mosaiko-plugin-dtc",
  runMode: "all",
  async handle({ data }, draft, context) {
    const pages = enabledRules(data?.pluginPages);
    const pageVerdicts = await judge(pages, context);
    // The search follows the order of the configured pages, not that of the answer: if pages 1 and
    // 2 both fit, page 1 is taken.
    const [, page] = [...pages].find(([index]) => valueAt(pageVerdicts, index)) ?? [];
    if (page) return redirect(page.targetUrl, context);

    const modules = enabledRules(data?.pluginComponents);
    const verdicts = await judge(modules, context);
    // Without verdicts, because nothing was asked or the service reported no success, all modules
    // stay.
    if (!verdicts || !draft.modules.length) return undefined;
    // Once there are verdicts, a module with a rule id needs a truthy one to stay. If only B is
    // confirmed, C with its rule goes, and modules without a rule are untouched.
    draft.removedModuleIdsMap = removeModules(draft, (module) => {
      const id = String(pluginModuleId(module));
      return modules.get(id)?.ruleId && !valueAt(verdicts, id);
    });
    return undefined;
  },
};

/** Whether each rule fits the visitor, by the rules' keys; nothing when the service doesn't say. */
async function judge(enabled: Map<string, UnknownRecord>, context: Context) {
  if (!enabled.size) return undefined;
  const rules: Record<string, number> = {};
  // Entries without a rule id are not sent, so they can't expect a verdict.
  for (const [key, { ruleId }] of enabled) if (ruleId) rules[key] = Number(ruleId);
  const { success, data } = await askCube(context, { method: "process", rules });
  return success && data;
}
