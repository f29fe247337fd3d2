import type { PageTheme } from "../../../pagedata/api";

// Keys of `pageInfo.plugins`.

/** Its `data` overrides the page's theme. */
export const themePlugin = "mosaiko-extension-lmg-theme-setting";
/** Its `data.settings` holds the page settings as JSON. */
export const settingsPlugin = "mosaiko-plugin-page-settings";

declare global {
  interface Window {
    /** The page's theme with all that overrides it. */
    __pageThemeConfig?: PageTheme;
    /** "a.b" before the page settings replaced it. */
    __originalSpm?: string;
  }
}
