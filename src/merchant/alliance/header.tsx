/*
 * Renders the site's menu from `navigationTree` and reports a chosen screen through `getPath`, for
 * which the site passes its state setter. One index in state says which entry is open, so two
 * can't be open at once. Pointer, Tab key, click, Escape and loss of focus all work by changing
 * that index. A title with children just opens its menu, and its own path isn't reported.
 */
import { h, useState } from "../../platform/components";
import { focusHasLeft } from "../../shared/focus-has-left";
import { navigationTree, type SubEntry } from "./navigation-tree";
import { image } from "./site-data";

/**
 * No array index is -1, so with this value no entry matches.
 */
const none = -1;

export function AllianceHeader({ getPath }: { getPath(path: string): void }) {
  // The Tab key counts as a pointer. The focus alone doesn't: it also comes back with the window.
  const [pHoverIndex, setHovered] = useState(none);
  // Closes the entry only if it is still the open one. When entry 2 has opened before entry 1
  // reports that it was left, the index stays 2.
  const leave = (index: number) => setHovered((hovered) => (hovered === index ? none : hovered));
  const setPath = (path: string) => getPath(path);

  // The first button in an entry is its title, ahead of those in the menu. It takes the focus so
  // that the focus doesn't stay inside the menu that closes.
  function closeToTitle(entry: HTMLElement, index: number) {
    entry.querySelector("button")?.focus();
    leave(index);
  }

  return (
    <nav className="alliance-header" aria-label="品质联盟">
      <img src={image("logo")} alt="" />
      <ul>
        {navigationTree.map(({ title, path, children }, index) => (
          <li
            key={title}
            className={index === pHoverIndex ? "is-open" : undefined}
            onMouseEnter={() => setHovered(index)}
            onMouseLeave={() => leave(index)}
            onKeyUp={({ key }) => key === "Tab" && setHovered(index)}
            onFocusOut={({ currentTarget, relatedTarget }) =>
              focusHasLeft(currentTarget, relatedTarget) && leave(index)
            }
            onKeyDown={({ key, currentTarget }) => key === "Escape" && closeToTitle(currentTarget, index)}
          >
            <button
              type="button"
              aria-expanded={children && index === pHoverIndex}
              onClick={() => (children ? setHovered(index) : setPath(path))}
            >
              {title}
            </button>
            {children && <SubMenu entries={children} setPath={setPath} />}
          </li>
        ))}
      </ul>
    </nav>
  );
}

/**
 * Stays in the document while closed: the `is-open` class on the entry is what changes. An entry
 * with a URL is a link to a new window, and one without it switches the screen.
 */
function SubMenu({ entries, setPath }: { entries: SubEntry[]; setPath(path: string): void }) {
  return (
    <div className="alliance-submenu">
      {entries.map(({ title, path, url }) =>
        url ? (
          <a key={path} href={url} target="_blank" rel="noopener">
            {title}
          </a>
        ) : (
          <button key={path} type="button" onClick={() => setPath(path)}>
            {title}
          </button>
        ),
      )}
    </div>
  );
}
