import { containerModuleId, type ModuleInfo } from "../../pagedata/api";
import { driver } from "../../render/driver/pipeline-driver";

/** Elements of the server's markup that stand in the page for modules whose code hasn't come. */
const waiting = new WeakSet<Element>();

/**
 * Runs a render that knows nothing of the `missing` modules. Their floors stay as the server made them, until a
 * render with their code replaces them.
 */
export function keepWaitingFloors(root: Element, missing: ModuleInfo[], render: () => void) {
  const ids = missing.map((module) => String(containerModuleId(module)));
  const lacksCode = ({ id }: Element) => ids.includes(id.replace(/-floorTitle$/, ""));
  const floors = () => Array.from(root.querySelectorAll(".mui-mosaiko-module"));
  for (const floor of floors()) if (waiting.has(floor) && !lacksCode(floor)) floor.remove();

  const places = floors()
    .filter(lacksCode)
    .map((floor) => {
      const { parentElement: parent, previousElementSibling: previous } = floor;
      return { floor, parent, previous, previousId: previous?.id };
    });
  // Hydration would hand their elements to the modules that follow.
  for (const { floor } of places) floor.remove();
  render();
  for (const { floor, parent, previous, previousId } of places) {
    waiting.add(floor);
    if (driver && "keepTaps" in driver) driver.keepTaps(floor);
    // By id first: where the server chose another layout, the floor above has a new element.
    const anchor = floors().find(({ id }) => id === previousId) ?? previous;
    if (anchor && root.contains(anchor)) anchor.after(floor);
    else parent?.prepend(floor);
  }
}
