import { attempt } from "../../shared/guarded";
import { metaContent } from "../../shared/meta-tags";
import { videoSiteDomains } from "../../shared/settings/analytics";
import { type BuildChoice, builds, legacyBuild } from "./release";

/** The SDK's script has a name of the same form, but is no build of the logger. */
const buildIn = (url = "") => /\/(statora_(?!universal\.)\w+)\.js/.exec(url)?.[1];

const isOnVideoSite = () => videoSiteDomains.some((domain) => `.${location.hostname}`.endsWith(`.${domain}`));

/** The loader lies on the CDN under each build's name. The site and the page's meta tag say more than that name. */
export function chooseBuild(cdn: string, ownUrl?: string) {
  const choice: BuildChoice = { build: "statora_std" };
  attempt(
    () => {
      const cdnUrls = Array.from(document.scripts, ({ src }) => src).filter((url) => url.includes(cdn));
      choice.build = [ownUrl, ...cdnUrls].map(buildIn).find(Boolean) ?? choice.build;
      if (isOnVideoSite()) Object.assign(choice, { build: "statora_o", businessUnit: "VQ" });
      choice.build = builds.find((build) => build === metaContent("statora-version")) ?? choice.build;
      if (choice.build === legacyBuild) choice.build = "statora_std";
    },
    () => (choice.build = choice.build === "statora_o" ? "statora_wap" : "statora_std"),
  );
  return choice;
}
