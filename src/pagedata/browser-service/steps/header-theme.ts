/*
 * Picks the header entry of the campaign's current stage and stores its theme, logo and
 * description in `pageInfo.$arkTheme`. `dropHeaderSettings` deletes the list that this choice
 * reads, so it has to run afterwards.
 */
import { asRecord, valueAt } from "../../../shared/values/objects";
import { recordsOf } from "../draft";
import type { Draft } from "../types";

/** Chooses the header's theme and logo for the stage that the campaign is in. */
export function applyHeaderTheme({ pageInfo }: Draft) {
  const { headerModuleConfig, stage, switchTime } = pageInfo.$act ?? {};
  const stageName = nameOfStage(stage, switchTime);
  if (!Array.isArray(headerModuleConfig) || !stageName) return;
  const arkTheme = asRecord(pageInfo.$arkTheme);
  // Written back because the page may have had no `$arkTheme`, and the header theme would then be
  // lost.
  pageInfo.$arkTheme = arkTheme;
  const header = recordsOf(headerModuleConfig).find((entry) => entry.stage === stageName);
  if (!header) return;
  const industryLogo = valueAt(header.logo, `industryGroup-${pageInfo.$pageConfig?.industryGroup}`);
  // The theme's own fields come first, so logo, description and stage override them. Without a
  // theme of that id, only these three remain.
  arkTheme.headerTheme = {
    ...recordsOf(header.theme).find(({ id }) => id === arkTheme.arkThemeId),
    logo: industryLogo || valueAt(header.logo, "commonLogo"),
    description: header.description,
    stage: stageName,
  };
}

function nameOfStage(stage: unknown, switchTime: unknown) {
  if (stage === 1) return "presale";
  // A missing `switchTime` becomes NaN, which no time reaches, so the stage stays "warmup".
  if (stage === 0) return Date.now() >= Number(switchTime) ? "online" : "warmup";
  return undefined;
}

/** The headers of the other stages are nobody's business yet. */
export function dropHeaderSettings({ pageInfo }: Draft) {
  delete pageInfo.$act?.headerModuleConfig;
}
