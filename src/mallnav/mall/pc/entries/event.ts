import type { Handler } from "../../../../platform/tessel/events";
import { wordsOf } from "../../../../platform/tessel/words";

const listen =
  (method: "addEventListener" | "removeEventListener") =>
  (target: EventTarget | null | undefined, types: string, handler: Handler) => {
    for (const type of wordsOf(types)) target?.[method](type, handler);
  };

/** `types` are separated by blanks. Without a target nothing happens. */
export default { on: listen("addEventListener"), detach: listen("removeEventListener") };
