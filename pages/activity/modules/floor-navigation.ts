import type { ElevatorEntry } from "../../../src/pagedata/api";
import { PageModule } from "../../../src/render/base/page-module";
import { element } from "../../../src/shared/markup";

/** The floor that a visitor has asked for before it was drawn. A fresh navigation takes it over from the stored one. */
let awaitedFloor: ElevatorEntry | undefined;

/** A button for each floor. It sticks to the top of the window. */
export default class FloorNavigation extends PageModule<{ allUI?: ElevatorEntry[] }> {
  override render({ allUI = [] }: { allUI?: ElevatorEntry[] }) {
    const buttons = allUI.map((floor) =>
      element("button", { onclick: () => this.goTo(floor) }, floor.elevator),
    );
    this.box.append(element("nav", { "aria-label": "楼层" }, ...buttons));

    const update = () => {
      if (!this.box.isConnected) return;
      allUI.forEach((floor, index) => {
        if (hasNothingToShow(floor)) buttons[index]?.remove();
      });
      if (awaitedFloor) this.goTo(awaitedFloor);
    };
    document.body.addEventListener("refreshRightNav", update);
    // A module that hides itself as it is drawn never gets a title, and the page has nothing to announce.
    window.__$PEvent?.on("lmr_hide_mod", update);
  }

  private goTo(floor: ElevatorEntry) {
    const title = titleOf(floor);
    awaitedFloor = title ? undefined : floor;
    if (title) window.scrollBy(0, title.getBoundingClientRect().top - this.box.offsetHeight);
  }
}

const titleOf = ({ elevatorid }: ElevatorEntry) => document.getElementsByClassName(`F_${elevatorid}`)[0];

function hasNothingToShow(floor: ElevatorEntry) {
  const title = titleOf(floor);
  // Then it loses this class.
  if (title) return !title.classList.contains("J_act_floor");
  const box = document.getElementById(`J_${floor.elevatorid}`)?.firstElementChild;
  return box instanceof HTMLElement && box.style.display === "none";
}
