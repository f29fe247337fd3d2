/*
 * Shows the bar at the top and, on demand, the full menu in a modal over the page. The bar's
 * button, the modal's button, the modal's own hiding and the browser's back button all go through
 * `setOpen`, which keeps the click record, the state and the scrolling of the page in step. The
 * menu data is joined into groups on the way to the modal.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { Modal } from "../../../platform/components/widgets/modal";
import { closeOnBack } from "../../../shared/cover-history";
import { asArray, asRecord, type UnknownRecord } from "../../../shared/values/objects";
import type { SectionProps } from "../page-data";
import { recordClick } from "../tracking";
import { imageUrl } from "../urls";
import { LanguageSwitcher } from "./language-switcher";
import { MenuTree } from "./menu-tree";

export function NavigationBar({ data }: SectionProps) {
  const [visible, setVisible] = useState(false);
  // Runs again whenever `visible` changes, so the back handling follows the state. Closing by this
  // route is recorded as `type=close` as well.
  useLayoutEffect(() => closeOnBack(visible, () => setOpen(false)), [visible]);

  function setOpen(isOpen: boolean) {
    recordClick("menu", isOpen ? "type=open" : "type=close");
    setVisible(isOpen);
    // Keeps the page behind from scrolling while the menu covers it. Changing `visible` without
    // this line's counterpart would leave the page locked.
    document.body.style.overflow = isOpen ? "hidden" : "auto";
  }

  return (
    <div className="chmz-mod-nav-bar" data-spm="nav">
      <TopBar menuText="全部服务" onClick={() => setOpen(true)} />
      <NavigationModal visible={visible} onClose={() => setOpen(false)} menuList={menuGroups(data)} />
    </div>
  );
}

/** Gives each group its entries. */
function menuGroups(data: unknown) {
  const { topLevelData, data: entries } = asRecord(data);
  const groups = asArray(topLevelData).map(asRecord);
  for (const group of groups) {
    // Filtering keeps the order of the entries. An entry whose `key` matches no group appears
    // nowhere, and a group without entries gets an empty list. In the development data, "rmhd"
    // receives one entry, the registration link.
    group.children = asArray(entries).filter((entry) => asRecord(entry).key === group.key);
  }
  return groups;
}

/** One lies over the other: the second tap of a double tap is for the first one's button. */
const TopBar = ({ menuText, onClick }: { menuText: string; onClick(): void }) => (
  <div className="chmz-mod-nav">
    <img src={imageUrl("logo")} alt="Chimeo" />
    <button type="button" onClick={({ detail }) => detail < 2 && onClick()}>
      {menuText}
    </button>
  </div>
);

interface NavigationModalProps {
  visible: boolean;
  onClose(): void;
  menuList?: UnknownRecord[];
}

function NavigationModal({ visible, onClose, menuList = [] }: NavigationModalProps) {
  // Removes the whole menu when closed, so the next opening starts with folded lists and a closed
  // language switcher.
  if (!visible) return null;
  // The modal stands outside the bar's element, so it names the bar's position code itself.
  return (
    <Modal visible className="nav-modal" label="全部服务" onHide={onClose}>
      <TopBar menuText="收起" onClick={onClose} />
      <nav data-spm="nav">
        <MenuTree data={menuList} />
        <div className="lang-wrap">
          <LanguageSwitcher />
        </div>
      </nav>
    </Modal>
  );
}
