/*
 * Draws the menu as nested lists that unfold. `MenuList` and `MenuItem` call each other, one level
 * deeper each time, until an item is a link or has no list of children. Every item keeps its own
 * open state, so several branches can be open at once.
 */
import { h, useState } from "../../../platform/components";
import { asArray, asRecord } from "../../../shared/values/objects";
import { Icon } from "../blocks/icon";
import { readTexts } from "../page-data";

const tappedLinkColor = "#0089FF";

export const MenuTree = ({ data }: { data: unknown }) => (
  <div className="chmz-nav-menu">
    <MenuList items={data} level={1} />
  </div>
);

/**
 * The top list gets no `isOpen` and so never has the active class. With the navigation bar's data,
 * groups are level 1, their entries level 2 and the child links level 3.
 */
function MenuList({ items, level, isOpen }: { items: unknown; level: number; isOpen?: boolean }) {
  return (
    <ul className={`menu-list menu-list-${level}${isOpen ? " menu-list-active" : ""}`}>
      {asArray(items).map((item) => (
        <MenuItem item={item} level={level} />
      ))}
    </ul>
  );
}

function MenuItem({ item, level }: { item: unknown; level: number }) {
  // Stands before the early return for links, since hooks must run in the same order at each
  // render.
  const [isOpen, setOpen] = useState(false);
  const { title, href } = readTexts(item, "title", "href");
  const { children } = asRecord(item);
  // An empty array counts as a list too, so such an item can still be opened.
  const hasList = Array.isArray(children);

  // A link wins over children: an item that has both is drawn as a link, and its list is not
  // shown.
  if (href) {
    return (
      <li className="menu-item">
        <a
          className="menu-item-title"
          data-level={level}
          href={href}
          onClickCapture={({ currentTarget }) => (currentTarget.style.color = tappedLinkColor)}
        >
          {title}
        </a>
      </li>
    );
  }
  // A closed list stays in the page and merely lacks the active class. Items opened further down
  // are therefore still open when their parent is opened again.
  return (
    <li className="menu-item">
      <button
        type="button"
        className={isOpen ? "menu-item-title menu-item-title-active" : "menu-item-title"}
        data-level={level}
        aria-expanded={isOpen}
        onClickCapture={() => setOpen(hasList && !isOpen)}
      >
        {title}
        <Icon name={isOpen ? "arrowUp" : "arrowDown"} />
      </button>
      {hasList && <MenuList items={children} level={level + 1} isOpen={isOpen} />}
    </li>
  );
}
