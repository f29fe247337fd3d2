// Pages of the cloud's marketing site load this, deferred, after their last module.
import { assetsHost } from "../../shared/settings/cdn";
import { diagnosisScriptIntegrity, diagnosisScriptPath } from "../../shared/settings/cloud";
import { startMetric } from "./metric";

startMetric();

if (location.search.includes("injectTrack")) {
  document.head.append(
    Object.assign(document.createElement("script"), {
      crossOrigin: "",
      integrity: diagnosisScriptIntegrity,
      src: `//${assetsHost}${diagnosisScriptPath}`,
    }),
  );
}
