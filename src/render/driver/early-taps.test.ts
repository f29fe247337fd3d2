/*
 * Taps a floor before its code has come, replaces the floor by a copy, and checks which of the
 * copy's buttons are clicked, and in what order.
 */
import { expect, test, vi } from "vitest";
import { answerEarlyTaps, keepTaps } from "./early-taps";

test("of several taps on a late floor, each button's last one counts, once", async () => {
  const floor = document.body.appendChild(document.createElement("div"));
  floor.id = "late";
  floor.className = "mui-mosaiko-module";
  floor.innerHTML = "<button>more</button><p role=tab>fruit</p><p role=tab>tea</p>";
  const buttons = () => Array.from(floor.children) as HTMLElement[];
  keepTaps(floor);
  // The second tap on 1 moves it behind 2, which leaves 0, 2, 1: "more", "tea", "fruit".
  for (const index of [0, 0, 1, 2, 1]) buttons()[index]!.click();

  // The floor's code has come, and draws it anew.
  const alive = floor.cloneNode(true) as Element;
  const answered: (string | null)[] = [];
  alive.addEventListener("click", ({ target }) => answered.push((target as Element).textContent));
  floor.replaceWith(alive);
  answerEarlyTaps(false);
  await vi.waitFor(() => expect(answered).toEqual(["more", "tea", "fruit"]));
  alive.remove();
});
