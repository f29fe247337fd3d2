/*
 * Shows the phone navigation: a bar with logo, hotline and menu button, and the drop-down panel
 * while the menu is open. The bar owns the open state; the button sets it, and the panel or the
 * Back button clears it. The entries are built once and handed down unchanged.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { closeOnBack } from "../../../shared/cover-history";
import { image } from "../site";
import { builtInNavigation } from "./built-in-navigation";
import { belongsOnChineseSite, DropDownPanel, type NavigationProps } from "./drop-down-panel";
import { HotlineLink } from "./hotline-link";
import { getLocale } from "./locale";
import "./navigation.css";

export { pageUrlCodeMap } from "../../../shared/settings/merchant";
export { PAGES } from "../site";
export { getLang, getLocale } from "./locale";

/**
 * Built when the module loads, so language and host are settled then, and the entries stay the
 * same objects, which the panel needs to recognise the expanded one.
 */
const navigation = builtInNavigation();

/** Whatever the page's module data says, it shows its built-in entries. */
export default function PhoneNavigation() {
  console.log("h5导航数据:", navigation);
  return (
    <div className="recruit-nav">
      <NavigationBar data={navigation.area0} navs={navigation.navs} />
    </div>
  );
}

PhoneNavigation.modulePosition = "top";

function NavigationBar({ data, navs }: NavigationProps) {
  // The panel is mounted only while this is true, so each opening starts with all entries folded.
  const [isOpen, setOpen] = useState(false);
  const { globalLmr, menu } = getLocale();
  // With an entry for the menu, Back from the Chinese site would lead here again.
  useLayoutEffect(() => closeOnBack(isOpen && !belongsOnChineseSite(), () => setOpen(false)), [isOpen]);
  return (
    <div className="recruit-nav-bar">
      <img className="recruit-nav-logo" src={image("logo")} alt={globalLmr} />
      <HotlineLink {...data} />
      <button type="button" className="recruit-nav-menu" aria-expanded={isOpen} onClick={() => setOpen(true)}>
        <img src={image("menu")} alt={menu} />
      </button>
      {isOpen && <DropDownPanel data={data} navs={navs} onHide={() => setOpen(false)} />}
    </div>
  );
}
