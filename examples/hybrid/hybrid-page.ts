/*
 * Builds a card for each family, with a button for each operation and a list of results below.
 * Every click opens a new line in that list, and the callback handed to the operation fills it in.
 * A watch button works as a switch and keeps the id of its watch between clicks. Once Orvq is
 * ready, a line on the page says where it runs and links to the other mode.
 */
import { element } from "../../src/shared/markup";
import { asRecord } from "../../src/shared/values/objects";
import { families } from "./families";

const orvq = window.Orvq!;

orvq.ready(({ env: { os, browser }, appinfo, isWeb }) => {
  // Unknown parts are dropped, so on a system and browser without names the list is empty outside
  // an app, and the text falls back to a desktop browser.
  const parts = [os, browser].filter(({ name }) => name !== "unknown");
  const place = parts
    .map(({ name, version }) => `${name} ${version}`)
    .concat(isWeb ? [] : `${appinfo.name} ${appinfo.ver}`);
  const link = isWeb
    ? element("a", { href: "?as=app" }, "Open as in the app")
    : element("a", { href: location.pathname }, "Open in the browser");
  document.getElementById("place")!.append(`${place.join(", ") || "A desktop browser"}. `, link);
});

const main = document.querySelector("main")!;
for (const { title, about, operations, watches = {} } of families) {
  const results = element("dl");
  const buttons = element("div", { class: "buttons" });
  // The result line is made on the click, not with the button, so each call has its own.
  for (const [name, call] of Object.entries(operations)) {
    buttons.append(
      element("button", { type: "button", onclick: () => call(resultLine(results, name)) }, name),
    );
  }
  for (const [name, watch] of Object.entries(watches)) buttons.append(watchButton(name, watch, results));
  main.append(
    element(
      "section",
      { class: "card" },
      element("h2", {}, title),
      element("p", { class: "about" }, about),
      buttons,
      results,
    ),
  );
}

function watchButton(
  name: string,
  watch: (onResult: (result: unknown) => void) => unknown,
  results: HTMLElement,
) {
  // Each button has its own id, and it is needed again on the next click to end the watch.
  let id: unknown;
  const button = element("button", { type: "button", "aria-pressed": "false", onclick: change }, name);
  // `geolocation.watchPosition` gives `geolocation.clearWatch`, and `motion.watch` gives
  // `motion.clearWatch`.
  const clear = name.replace(/watch.*/, "clearWatch");

  function change() {
    const isOn = button.getAttribute("aria-pressed") === "true";
    if (isOn) orvq.callAfterReady(clear, id, resultLine(results, clear));
    else id = watch(resultLine(results, name));
    // Comes after the call because it needs the new id: 0 leaves the button unpressed, so the next
    // click tries to start the watch again.
    button.setAttribute("aria-pressed", String(!isOn && id !== 0));
  }
  return button;
}

/** Shows an operation's result, the latest call on top; each further result takes the place of the one before. */
function resultLine(results: HTMLElement, name: string) {
  const line = element("dd", {}, "…");
  results.prepend(element("dt", {}, name), line);
  // Each result takes two elements, a name and a line, so six are the latest three results. A
  // watch whose line was removed goes on writing to the detached element.
  for (const old of Array.from(results.children).slice(6)) old.remove();
  return (result: unknown) => {
    // Numbers are cut to five decimals at any depth, to keep sensor readings short: 0.123456789
    // shows as 0.12346, and 2 stays 2.
    line.textContent = JSON.stringify(result, (_key, value) =>
      typeof value === "number" ? Number(value.toFixed(5)) : value,
    );
    // Set anew for each result, so a watch that recovers loses the failure mark.
    line.className = asRecord(result).errorCode ? "failure" : "";
  };
}
