/*
 * Builds the recruitment home by passing each section its area of the data. chooseData yields the
 * areas from the module's data and the built-in home, and the table below fixes their order on the
 * page.
 */
import { h } from "../../../platform/components";
import type { UnknownRecord } from "../../../shared/values/objects";
import { chooseData } from "../site";
import { HomeBanner } from "./banner";
import { builtInHome } from "./built-in-home";
import { CooperationModes } from "./cooperation-modes";
import { KnowledgeSection } from "./knowledge";
import { ModeChooser } from "./mode-chooser";
import { OnboardingSteps } from "./onboarding-steps";
import { SuccessCases } from "./success-cases";
import "./home.css";

export { getIsPre, getLang, picClick, picClickH5 } from "./helpers";

/**
 * area3 appears twice, so the position serves as the key, not the area.
 */
const sections = [
  ["area1", HomeBanner],
  ["area3", CooperationModes],
  ["area4", OnboardingSteps],
  ["area5", ModeChooser],
  ["area3", SuccessCases],
  ["area6", KnowledgeSection],
] as const;

/**
 * A missing, null or empty area gives no keys, so its section is left out, heading included.
 */
const hasEntries = (area: unknown) => Object.keys(area ?? {}).length > 0;

export default function RecruitmentHome({ data }: { data: UnknownRecord }) {
  console.log("所有配置数据：", data);
  const areas = chooseData(data, builtInHome);
  return (
    <div className="recruit-home">
      {sections.map(
        ([area, Section], position) =>
          hasEntries(areas[area]) && <Section key={position} data={areas[area]} />,
      )}
    </div>
  );
}
