import type { ElevatorEntry } from "../../../src/pagedata/api";
import { PageModule } from "../../../src/render/base/page-module";
import { element } from "../../../src/shared/markup";

/** A button for each floor. It sticks to the top of the window. */
export default class FloorNavigation extends PageModule<{ allUI?: ElevatorEntry[] }> {
  /** The floor that a visitor has asked for before it was drawn. */
  private awaitedFloor?: ElevatorEntry;

  override render({ allUI = [] }: { allUI?: ElevatorEntry[] }) {
    const buttons = allUI.map((floor) =>
      element("button", { onclick: () => this.goTo(floor) }, floor.elevator),
    );
    this.box.append(element("nav", { "aria-label": "楼层" }, ...buttons));

    document.body.addEventListener("refreshRightNav", () => {
      allUI.forEach((floor, index) => {
        // A title loses this class when its module has nothing to show.
        if (titleOf(floor)?.classList.contains("J_act_floor") === false) buttons[index]?.remove();
      });
      if (this.awaitedFloor) this.goTo(this.awaitedFloor);
    });
  }

  private goTo(floor: ElevatorEntry) {
    const title = titleOf(floor);
    this.awaitedFloor = title ? undefined : floor;
    if (title) window.scrollBy(0, title.getBoundingClientRect().top - this.box.offsetHeight);
  }
}

const titleOf = ({ elevatorid }: ElevatorEntry) => document.getElementsByClassName(`F_${elevatorid}`)[0];
