import { h } from "../../../platform/components";

/** Holds the navigation's place in the module list of desktop pages. */
export default function DesktopNavigationSlot() {
  return <div hidden />;
}
