import { whenParsed } from "../../shared/async/page-ready";

/** Puts the symbols into the document once, where `<use href="#id">` finds them. */
export function injectSprite(id: string, markup: string) {
  function insert() {
    if (document.getElementById(id)) return;
    document.body.insertAdjacentHTML("afterbegin", markup);
    const sprite = document.body.firstElementChild;
    sprite?.setAttribute("id", id);
    sprite?.setAttribute("aria-hidden", "true");
    sprite?.setAttribute("style", "position:absolute;width:0;height:0;overflow:hidden");
  }
  if (document.body) insert();
  else whenParsed(insert);
}
