import { h, useState } from "../../platform/components";
import { navigationTree, type SubEntry } from "./navigation-tree";
import { image } from "./site-data";

const none = -1;

export function AllianceHeader({ getPath }: { getPath(path: string): void }) {
  // The focus counts as a pointer, so that the keyboard reaches the sub-menus.
  const [pHoverIndex, setHovered] = useState(none);
  const leave = (index: number) => setHovered((hovered) => (hovered === index ? none : hovered));
  const setPath = (path: string) => getPath(path);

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
            onFocusIn={() => setHovered(index)}
            onFocusOut={() => leave(index)}
            onKeyDown={({ key }) => key === "Escape" && leave(index)}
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
