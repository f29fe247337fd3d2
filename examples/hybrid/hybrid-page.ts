import { element } from "../../src/shared/markup";
import { families } from "./families";

const orvq = window.Orvq!;

orvq.ready(({ env: { os, browser }, appinfo, isWeb }) => {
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
  const answers = element("dl");
  const buttons = element("div", { class: "operations" });
  for (const [name, call] of Object.entries(operations)) {
    buttons.append(
      element("button", { type: "button", onclick: () => call(answerLine(answers, name)) }, name),
    );
  }
  for (const [name, watch] of Object.entries(watches)) buttons.append(watchButton(name, watch, answers));
  main.append(element("section", {}, element("h2", {}, title), element("p", {}, about), buttons, answers));
}

function watchButton(
  name: string,
  watch: (tell: (answer: unknown) => void) => unknown,
  answers: HTMLElement,
) {
  let id: unknown;
  const button = element("button", { type: "button", "aria-pressed": "false", onclick: change }, name);
  const clear = name.replace(/watch.*/, "clearWatch");

  function change() {
    const isOn = button.getAttribute("aria-pressed") === "true";
    if (isOn) orvq._resolvePath(clear)(id, answerLine(answers, clear));
    else id = watch(answerLine(answers, name));
    button.setAttribute("aria-pressed", String(!isOn && id !== 0));
  }
  return button;
}

/** Shows what an operation answers, the latest call on top; each further answer takes the place of the one before. */
function answerLine(answers: HTMLElement, name: string) {
  const line = element("dd", {}, "…");
  answers.prepend(element("dt", {}, name), line);
  for (const old of Array.from(answers.children).slice(6)) old.remove();
  return (answer: any) => {
    line.textContent = JSON.stringify(answer, (_key, value) =>
      typeof value === "number" ? Number(value.toFixed(5)) : value,
    );
    line.className = answer?.errorCode ? "failure" : "";
  };
}
