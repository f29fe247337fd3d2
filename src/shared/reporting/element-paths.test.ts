/*
 * Builds one small page and checks what two path builders make of the same elements, odd class
 * names and a missing element included.
 */
import { expect, test } from "vitest";
import { countedPath, selectorPath } from "./element-paths";

test("each form names the same element in its own way", () => {
  document.body.className = "shop";
  document.body.innerHTML = `
    <form><input name="id"></form>
    <div class="row">1</div><div>2</div>
    <div class="row" id="third"> <b class="  md:wide  w-[3] "></b> </div>`;
  const element = document.querySelector("b");
  expect(selectorPath(element)).toBe("html > body.shop > div#third.row > b.md\\:wide.w-\\[3\\]");
  expect(selectorPath(document.querySelector("input"))).toBe("html > body.shop > form > input");
  // The div without a class isn't counted, so the last row is 2, not 3.
  expect(countedPath(element)).toBe(
    '//BODY[@class="shop"][1]/DIV[@class="row"][2]/B[@class="  md:wide  w-[3] "][1]',
  );
  expect(countedPath(null)).toBe("//");
});
