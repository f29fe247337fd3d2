import { readFile } from "node:fs/promises";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { createWidgetTexts } from "../../../src/verify/texts/widget-texts.ts";
import { type Route, script } from "../../server/api.ts";

const read = (name: string) => readFile(new URL(`./outside/${name}`, import.meta.url), "utf8");

/** A widget comes with the kit that all four are made of, its styles, and texts of its own. */
async function widget(name: string) {
  const resources = { styles: await read("widgets.css"), texts: createWidgetTexts() };
  return [
    `window.captchaResources = ${JSON.stringify(resources)};`,
    await read("kit.js"),
    await read(name),
  ].join("\n");
}

const sources = {
  "/Qvarc/Qvarc/qvarc.js": () => widget("slider.js"),
  "/dravik-static/slide-captcha/:release/index.js": () => widget("slide-puzzle.js"),
  "/dravik-static/scratch-captcha/:release/index.js": () => widget("scratch.js"),
  "/sd/quizCaptcha/:release/index.js": () => widget("quiz.js"),
  "/sd/sentrel/:release/sentrelSeedHandler.js": () => read("seed-handler.js"),
  "/sd/sentrel/:release/sentrelCommon.js": async () => "window.sentrelCommon = {};",
};

/** Fakes of the scripts that the page and the site scripts load from outside. */
export const outsideScripts = Object.entries(sources).map(
  ([path, source]): Route => ({
    host: assetsHost,
    path,
    handle: async () => script(await source(), { headers: { "access-control-allow-origin": "*" } }),
  }),
);
