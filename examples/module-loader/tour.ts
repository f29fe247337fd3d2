/*
 * Draws an account of the module loader into one main element: its requests, its modules, two that
 * require each other, and one fetched on a click. Each draw goes through show, which reads the
 * facts anew and rebuilds everything, so what must outlast a draw is kept outside it, in guest.
 * The first draw waits until the loader has dealt with an id that is not published.
 */
import "./tour.css";
import { element } from "../../src/shared/markup.ts";
import { flatMap } from "../../src/shared/values/arrays.ts";
import { eggSays } from "./egg.ts";
import { henSays } from "./hen.ts";
import { modules, requests } from "./loader-facts.ts";

/**
 * The assertion rests on the page's head, which loads the loader before the body requires this
 * module.
 */
const rozadere = window.rozadere!;
const missing = "@orvq/pmod-loader-tour/nowhere";
const late = "@orvq/pmod-late-guest/index";

const main = document.body.appendChild(element("main"));
/**
 * Empty until the late guest has come; from then on it takes the place of the button.
 */
let guest = "";

function show() {
  // Read once for the whole draw, so the counts in the lead agree with the lists below.
  const [requested, known] = [requests(), modules()];
  // A module that is neither ready nor missing is in neither group, but still has its row in the
  // list.
  const ready = known.filter(({ state }) => state === "ready");
  const gone = known.filter(({ state }) => state === "missing");
  // Without this, each draw would add another copy below the last.
  main.textContent = "";
  // In the rows of requests, 2048 bytes read as 2.0 KB and a size of 0 as not found.
  main.append(
    element(
      "p",
      { class: "lead" },
      `${ready.length} modules are at work here, after ${requested.length} requests. `,
      ...flatMap(gone, ({ id }) => [element("b", {}, id), " is missing, and the page goes on without it."]),
    ),
    section(
      "Requests",
      "One request brings many files: the folder they share, “??”, and their paths.",
      ...requested.map(({ folder, files, bytes }) =>
        element(
          "li",
          {},
          element(
            "div",
            { class: "row" },
            element("code", {}, folder),
            element("small", {}, bytes ? `${(bytes / 1024).toFixed(1)} KB` : "not found"),
          ),
          element("div", { class: "files" }, ...files.map((file) => element("code", {}, file))),
        ),
      ),
    ),
    section(
      "Modules",
      "Code and style sheets alike are named by id; each brings what it requires.",
      ...known.map(({ id, state, requires }) =>
        element(
          "li",
          { "data-state": state },
          element("div", { class: "row" }, element("code", {}, id), element("small", {}, state)),
          requires.length > 0 && element("p", { class: "about" }, `requires ${requires.join(", ")}`),
        ),
      ),
    ),
    section(
      "In a circle",
      "Two modules that require each other both work, and the console has a warning.",
      element("li", {}, henSays()),
      element("li", {}, eggSays()),
    ),
    section(
      "On demand",
      "A module is fetched when someone asks for it.",
      element("li", {}, guest || element("button", { onclick: invite }, "Ask for one more")),
    ),
    element(
      "p",
      { class: "links" },
      location.search
        ? element("a", { href: location.pathname }, "Join the files again")
        : element("a", { href: "?zvh_debugger=true" }, "Each module in a file of its own"),
    ),
  );
}

/**
 * The items go straight into a ul, so callers pass li elements.
 */
function section(title: string, about: string, ...items: HTMLElement[]) {
  return element(
    "section",
    { class: "card" },
    element("h2", {}, title),
    element("p", { class: "about" }, about),
    element("ul", {}, ...items),
  );
}

function invite() {
  rozadere.use([late], ({ greeting }: { greeting: string }) => {
    // Must be set before show, which would otherwise draw the button again.
    guest = greeting;
    show();
  });
}

// Given for both callbacks, so the page is drawn whether the loader reports success or failure.
rozadere.use([missing], show, show);
