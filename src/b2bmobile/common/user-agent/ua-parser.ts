/*
 * Tells browser, operating system and device from a user agent string by trying lists of regular
 * expressions in order. The first rule that matches decides, and its captured groups fill whatever
 * its replacement fields leave open. Text that matches no rule, or a value that isn't a string,
 * gives the family "Other". `parse` runs all three searches on the same input, each independent of
 * the others.
 */
import ruleBase from "uap-core/regexes.yaml";
import { ownAgentRules, withOwnDeviceRules } from "./own-rules";
import type { Rule } from "./rules";

interface Software {
  family: string;
  major?: string;
  minor?: string;
  patch?: string;
}

interface UserAgentInfo {
  userAgent: unknown;
  agent: Software;
  os: Software & { patchMinor?: string };
  device: { family: string; brand?: string; model?: string };
}

const unknownFamily = "Other";

/** There are over a thousand rules and a page parses once, if at all: each is compiled only when its turn comes. */
function firstMatch<Kind extends Rule>(rules: Kind[], text: unknown, { readsFlags = true } = {}) {
  if (typeof text !== "string") return undefined;
  for (const rule of rules) {
    const groups = new RegExp(rule.regex, readsFlags ? rule.regex_flag : "").exec(text);
    if (groups) return { rule, groups };
  }
  return undefined;
}

/** The template with "$1" to "$9" filled in; without a template, the given group. */
function fill(template: string | undefined, groups: string[], group?: number) {
  // With "$1 $2" and only the first group captured as "SM", the result is "SM " trimmed to "SM". A
  // template that comes out empty gives undefined, without falling back to the group.
  if (template) return template.replace(/\$(\d)/g, (_, index) => groups[index] ?? "").trim() || undefined;
  return (group && groups[group]) || undefined;
}

function parseAgent(text: unknown): UserAgentInfo["agent"] {
  // The own rules come first, so they win over a published rule that matches the same text.
  const match = firstMatch([...ownAgentRules(), ...ruleBase.user_agent_parsers], text);
  if (!match) return { family: unknownFamily };
  const { rule, groups } = match;
  const [, token = "", major, minor, patch] = groups;
  // A replacer function inserts the token literally; as a plain string, a "$&" in it would be read
  // as a pattern.
  return {
    family: rule.family_replacement?.replace("$1", () => token) || token,
    major: rule.v1_replacement || major || undefined,
    minor: rule.v2_replacement || minor || undefined,
    patch: rule.v3_replacement || patch || undefined,
  };
}

function parseOS(text: unknown): UserAgentInfo["os"] {
  // Flags are left out here, so these rules match case-sensitively even where one carries "i".
  const match = firstMatch(ruleBase.os_parsers, text, { readsFlags: false });
  if (!match) return { family: unknownFamily };
  const { rule, groups } = match;
  return {
    family: fill(rule.os_replacement, groups, 1) ?? unknownFamily,
    major: fill(rule.os_v1_replacement, groups, 2),
    minor: fill(rule.os_v2_replacement, groups, 3),
    patch: fill(rule.os_v3_replacement, groups, 4),
    patchMinor: fill(rule.os_v4_replacement, groups, 5),
  };
}

function parseDevice(text: unknown): UserAgentInfo["device"] {
  const match = firstMatch(withOwnDeviceRules(ruleBase.device_parsers), text);
  if (!match) return { family: unknownFamily };
  const { rule, groups } = match;
  return {
    family: fill(rule.device_replacement, groups, 1) ?? unknownFamily,
    brand: fill(rule.brand_replacement, groups),
    model: fill(rule.model_replacement, groups, 1),
  };
}

const parse = (userAgent: unknown): UserAgentInfo => ({
  userAgent,
  agent: parseAgent(userAgent),
  os: parseOS(userAgent),
  device: parseDevice(userAgent),
});

export const uaParser = { parse, parseAgent, parseOS, parseDevice };
