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

  const places = floors()
    .filter(lacksCode)
    .map((floor) => {
      const { parentElement: parent } = floor;
      const siblings = Array.from(parent?.children ?? []);
      const above = siblings.slice(0, siblings.indexOf(floor)).reverse();
      return { floor, parent, above: above.map((element) => ({ element, id: element.id })) };
    });
  for (const floor of floors()) if (waiting.has(floor) && !lacksCode(floor)) floor.remove();
  // Hydration would hand their elements to the modules that follow.
  for (const { floor } of places) floor.remove();
  render();
  for (const { floor, parent, above } of places) {
    waiting.add(floor);
    if (driver && "keepTaps" in driver) driver.keepTaps(floor);
    // The nearest that is still there. By id: where the server chose another layout, a floor has a new element.
    const standing = floors();
    const anchor = above
      .map(({ element, id }) => [element, ...standing].find((one) => one.id === id && root.contains(one)))
      .find(Boolean);
    if (anchor) anchor.after(floor);
    else parent?.prepend(floor);
  }
}
