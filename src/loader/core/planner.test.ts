import { expect, test } from "vitest";
import { Loader } from "./loader";
import { planCombos } from "./planner";

function plan(seed: object, ids: string[]) {
  const { scripts, styleSheets } = planCombos(seed, ids);
  return [...scripts, ...styleSheets];
}

const numbered = (count: number) => Array.from({ length: count }, (_, index) => `@o/code/many/${index}`);
const lmr = { group: "lmr", ignorePackageNameInUri: true };
const packages = {
  "@o/code": { ...lmr, path: "//g.orvqcdn.com/code/1.0.0/" },
  "@o/comp": { ...lmr, path: "//g.orvqcdn.com/comp/2.0.0/" },
};

test.each<[string, object, string[], string[]]>([
  [
    "packages of one group share a URL",
    { packages },
    ["@o/code/a", "@o/comp/b", "@o/comp/c.css", "@o/code/d"],
    [
      "//g.orvqcdn.com/??code/1.0.0/a.js,comp/2.0.0/b.js,code/1.0.0/d.js",
      "//g.orvqcdn.com/comp/2.0.0/??c.css",
    ],
  ],
  [
    "a shared directory is named once",
    { packages },
    ["@o/code/lib/a", "@o/code/lib/b"],
    ["//g.orvqcdn.com/code/1.0.0/lib/??a.js,b.js"],
  ],
  [
    "tags are joined to one",
    {
      packages: {
        "@o/code": { ...packages["@o/code"], tag: "A" },
        "@o/comp": { ...packages["@o/comp"], tag: "B" },
      },
    },
    ["@o/code/a", "@o/comp/b"],
    ["//g.orvqcdn.com/??code/1.0.0/a.js,comp/2.0.0/b.js?t=5862152.js"],
  ],
  [
    "a package that doesn't combine",
    { packages: { "@o/code": { ...packages["@o/code"], combine: false, tag: "A" } } },
    ["@o/code/a", "@o/code/b", "//else.com/c.js"],
    [
      "//g.orvqcdn.com/code/1.0.0/a.js?t=A.js",
      "//g.orvqcdn.com/code/1.0.0/b.js?t=A.js",
      "http://else.com/c.js",
    ],
  ],
  [
    "the development host replaces the production one once",
    { packages, useDailyAssets: true },
    ["@o/code/a"],
    ["//dev.g.orvqcdn.com/code/1.0.0/??a.js"],
  ],
])("%s", (_, settings, ids, expected) => {
  expect(plan(settings, ids)).toEqual(expected);
});

test.each<[object, number[]]>([
  [{}, [40, 1]],
  [{ comboMaxFileNum: 12 }, [12, 12, 12, 5]],
  [{ comboMaxFileNum: 2e9 }, [41]],
  [{ comboMaxFileNum: 1e12 }, [41]],
  [{ comboMaxFileNum: 2e9, comboMaxUriLength: 80 }, [9, 8, 7, 7, 7, 3]],
  [{ comboMaxFileNum: "many" }, Array(41).fill(1)],
  [{ comboMaxUriLength: 80 }, [9, 8, 7, 7, 7, 3]],
  [{ comboMaxUriLength: 1 }, Array(41).fill(1)],
])("41 files with %j", (settings, expected) => {
  const urls = plan({ packages, ...settings }, numbered(41));
  expect(urls.map((url) => url.split(",").length)).toEqual(expected);
});

const requires = { top: ["left", "right"], left: ["leaf"], right: ["leaf", "top"] };

test.each([
  [false, ["top", "left", "leaf", "right"]],
  [true, ["leaf", "left", "right", "top"]],
])("with requireModsPre %s the order is %j", (requireModsPre, expected) => {
  const loader = new Loader();
  loader.config({ requires, requireModsPre });
  const modules = new loader.Loader.ComboLoader().calculate([loader.getModule("top")]);
  expect(modules.map(({ id }) => id)).toEqual(expected);
});

test("a plan resolves aliases, leaves out what the page has, and doesn't change the seed", () => {
  const modules = {
    "@o/code/other-name": { alias: ["@o/code/card"] },
    "@o/code/card": { requires: ["@o/comp/view", "@o/comp/text", "./card.css"] },
    "@o/comp/text": { requires: ["./text.css"] },
    "@o/comp/view": { requires: ["./view.css"] },
  };
  const seed = structuredClone({ packages, modules });
  expect(planCombos(seed, ["@o/code/other-name"], ["@o/comp/view"])).toEqual({
    scripts: ["//g.orvqcdn.com/??comp/2.0.0/text.js,code/1.0.0/card.js"],
    styleSheets: ["//g.orvqcdn.com/??comp/2.0.0/text.css,code/1.0.0/card.css"],
    styles: ["@o/comp/text.css", "@o/code/card.css"],
  });
  expect(seed).toEqual({ packages, modules });
});
