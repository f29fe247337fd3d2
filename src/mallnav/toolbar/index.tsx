/*
 * Draws the bottom toolbar together with its styles. `createTabs` supplies the full list of tabs,
 * hidden ones are dropped, and the selected position is then counted among the rest. A selected
 * home tab becomes a `HomeButton`; the others are links whose plain clicks go through
 * `navigateTo`.
 */
import { Fragment, h } from "../../platform/components";
import { isModifiedClick } from "../../shared/modified-click";
import { appendQuery } from "../../shared/urls/query";
import { HomeButton } from "./home-button";
import { navigateTo } from "./router";
import { createTabs, type Tab, type TabSettings } from "./tabs";
import styles from "./toolbar.css?inline";

export { addUniversalSearch, navigateTo, redirectTo } from "./router";

export interface ToolbarProps extends TabSettings {
  /** The position of the selected tab among those that are shown. */
  curTab?: number;
  /**
   * Positions in the full list, before anything is hidden. With [1] the cart goes, and "my" moves
   * from position 2 to 1, which is then its `curTab`.
   */
  hideIndex?: number[];
}

export default function Toolbar({ curTab = 0, hideIndex = [], ...settings }: ToolbarProps) {
  const tabs = createTabs(settings).filter((_, index) => !hideIndex.includes(index));
  return (
    <Fragment>
      <style>{styles}</style>
      <nav className="vndq-toolbar-container" data-spm="toolbar" aria-label="底部导航">
        {tabs.map((tab, position) =>
          position === curTab && tab.id === "home" ? (
            <HomeButton key={tab.id} />
          ) : (
            <TabLink key={tab.id} {...tab} isSelected={position === curTab} />
          ),
        )}
      </nav>
    </Fragment>
  );
}

function TabLink({ id, text, url, isSelected }: Tab & { isSelected: boolean }) {
  function open(event: MouseEvent) {
    if (isModifiedClick(event)) return;
    event.preventDefault();
    const { g_SPM } = window;
    const tab = event.currentTarget;
    // The position code is worked out at the tap, and only if the page logger is there. The `href`
    // is left as it is, so a modified click opens the URL without this addition.
    navigateTo(g_SPM && tab instanceof Element ? appendQuery(url, `spm=${g_SPM.spm(tab)}`) : url);
  }

  return (
    <a className="tab" href={url} aria-current={isSelected ? "page" : undefined} onClick={open}>
      <span className={`vndq-toolbar vndq-toolbar-icon-${id}${isSelected ? "-fill" : ""}`} />
      <span className={isSelected ? "text selected" : "text"}>{text}</span>
    </a>
  );
}
