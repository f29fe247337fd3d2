import { getI18nProps } from "../texts/choose";
import { type Action, toAction } from "./actions";
import { customConfig, type PageConfig, type RenderProps, withoutMobileOptions } from "./config";
import { environment } from "./environment";
import { getUUID } from "./identifier";
import { getUUIDValue } from "./identifier-value";
import { imageUrl } from "./images";
import { getLogoInfo } from "./logos";

const overridableKeys = [
  "customImage",
  "logo",
  "logoLink",
  "copyright",
  "humanixCallback",
  "language",
  "languageConfig",
  "languageConfigJson",
  "humanixLanguage",
] as const;

/** The shell has a place for each override; the server leaves those that it doesn't use empty or unfilled. */
function uselessProps(config: PageConfig, key: keyof PageConfig) {
  const value = config[key];
  return typeof value === "string" && (!value || value.includes("###"));
}

function getDefaultProps({ action }: PageConfig, groupCopyright?: string) {
  const { logo, logoLink, copyright = groupCopyright } = getLogoInfo(action);
  const customImage = imageUrl(action === "deny" ? "deny" : "captcha");
  return { logo, logoLink, copyright, customImage, renderTemplate: true };
}

function formatCustomConfig() {
  return (window._custom_config_ = withoutMobileOptions(customConfig()));
}

export function buildProps(written: PageConfig): RenderProps & { action: Action } {
  const config = { ...written };
  for (const key of overridableKeys) if (uselessProps(config, key)) delete config[key];
  const i18n = getI18nProps(config);
  const custom = formatCustomConfig();
  const merged = { ...getDefaultProps(config, i18n.languageConfig.copyright), ...config, ...i18n, ...custom };
  const props = {
    ...merged,
    action: toAction(merged.action),
    languageConfig: { ...i18n.languageConfig, ...custom.languageConfig },
    isMobile: environment().isMobile,
    uuidOrigin: getUUIDValue(merged.HMXQTOKENSTR),
  };
  return { ...props, uuid: getUUID(props) };
}
