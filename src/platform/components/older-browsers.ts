import { options } from "preact";

// preact draws changed components in a microtask, which not every browser can be asked for by name.
if (typeof queueMicrotask !== "function") {
  options.debounceRendering = (draw) => {
    Promise.resolve().then(draw);
  };
}
