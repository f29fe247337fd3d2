import { watchLine } from "../../src/shared/async/line-return";

/**
 * Puts our editors' markup into a floor. Without it the shell's placeholder stays, and says so at once; `ask` gets
 * another try when a lost connection is back.
 */
export function fillFloor(content: Element | null, ask: (show: (markup?: unknown) => void) => void) {
  const whenLineIsBack = watchLine();
  const fill = () =>
    ask((markup) => {
      if (markup && typeof markup === "string") {
        if (content) content.innerHTML = markup;
        return;
      }
      content?.classList.add("floor-failed");
      whenLineIsBack(fill);
    });
  fill();
}
