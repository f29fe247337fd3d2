/*
 * Shows the opened menu as a modal with the hotline, the entries and a button to close it. The
 * panel remembers which entry is expanded, and each entry draws itself as a plain link or as a
 * button that unfolds its children. Rendering the panel also sends mainland visitors to the
 * Chinese site, unless they are on one of the pages meant for them.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { Modal } from "../../../platform/components/widgets";
import { crossBorderPagesHost } from "../../../shared/settings/channel-pages";
import { pagePlatformPreHost, recruitmentHost } from "../../../shared/settings/merchant";
import { navigate } from "../../../shared/urls/safe-url";
import { image } from "../site";
import type { HotlineArea, NavigationEntry } from "./built-in-navigation";
import { HotlineLink } from "./hotline-link";
import { getLocale } from "./locale";

export interface NavigationProps {
  data: HotlineArea;
  navs: NavigationEntry[];
}

export function DropDownPanel({ data, navs, onHide }: NavigationProps & { onHide(): void }) {
  // Holds the entry object itself, compared by identity, so at most one is expanded. The caller
  // must pass the same objects on each render, or the expanded entry would fold up.
  const [expanded, setExpanded] = useState<NavigationEntry | undefined>(undefined);
  const { globalLmr, menu, closeMenu } = getLocale();
  // Without a dependency list this runs after every render: when the panel opens, and again when
  // an entry unfolds or folds.
  useLayoutEffect(sendMainlandToChineseSite);
  return (
    <Modal visible label={menu} className="recruit-nav-panel" onHide={onHide}>
      <div className="recruit-nav-bar">
        <img className="recruit-nav-logo" src={image("logo-white")} alt={globalLmr} />
        <HotlineLink {...data} />
      </div>
      <nav>
        {navs.map((entry) => (
          <PanelEntry
            key={entry.title}
            data={entry}
            visible={entry === expanded}
            clickItem={() => setExpanded(entry === expanded ? undefined : entry)}
          />
        ))}
      </nav>
      <button type="button" className="recruit-nav-close" onClick={onHide}>
        {closeMenu}
      </button>
    </Modal>
  );
}

interface PanelEntryProps {
  data: NavigationEntry;
  /** It is expanded. */
  visible: boolean;
  clickItem(): void;
}

function PanelEntry({ data: { title, url, children }, visible, clickItem }: PanelEntryProps) {
  // Only a missing list makes a link; an empty one would still give a button.
  if (!children) {
    return (
      <a className="recruit-nav-entry" href={url}>
        {title}
      </a>
    );
  }
  return (
    <div>
      <button type="button" className="recruit-nav-entry" aria-expanded={visible} onClick={clickItem}>
        {title}
        <img src={image("arrow")} alt="" />
      </button>
      {visible &&
        children.map((child) => (
          <a
            key={child.url}
            className="recruit-nav-child"
            href={child.url}
            lang={child.lang}
            target={child.lang ? "_self" : "_blank"}
            onClick={() => navigate(child.url)}
          >
            {child.title}
          </a>
        ))}
    </div>
  );
}

/**
 * Has no protocol, so it can be searched for in the address and also follow "//" in the redirect.
 */
const chineseHome = `${recruitmentHost}/cn`;

/** Visitors from the mainland have a site of their own. */
export function belongsOnChineseSite() {
  // An unknown region counts as not mainland, so those visitors stay.
  if (window.g_config?.regionID !== "CN") return false;
  const activityPages = [pagePlatformPreHost, crossBorderPagesHost].map(
    (host) => `${host}/wow/import/act/cn`,
  );
  // A match anywhere in the address will do. On the Chinese home itself the result is false, which
  // keeps the redirect from repeating.
  return ![chineseHome, ...activityPages].some((url) => location.href.includes(url));
}

function sendMainlandToChineseSite() {
  // Replaces the history entry, so Back doesn't return to the page that redirects.
  if (belongsOnChineseSite()) location.replace(`//${chineseHome}`);
}
