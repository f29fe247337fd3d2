declare global {
  interface JQuery {
    dropdown(command?: string): this;
  }
}

const containers = ".korb-dropdown, .korb-dropup";
const menus = `${containers}, .korb-btn-group`;
const toggles = "[data-toggle=dropdown]";

const isDisabled = (element: JQuery) => element.is(".disabled, :disabled");

function containerOf(toggle: JQuery) {
  const parent = toggle.parent();
  return parent.hasClass("dropdown-inner") ? parent.parent() : parent;
}

function setOpen(container: JQuery, isOpen: boolean) {
  container.toggleClass("open", isOpen).find(toggles).attr("aria-expanded", String(isOpen));
}

function closeAll() {
  setOpen(jQuery(menus).filter(".open"), false);
}

/** Returns what a jQuery handler returns: false ends the event. */
function openOrClose(toggle: JQuery, isOpen: boolean) {
  const container = containerOf(toggle);
  if (isDisabled(container)) return undefined;
  setOpen(container, isOpen);
  toggle.trigger("focus");
  return false;
}

const operations = {
  show(toggle: JQuery) {
    closeAll();
    return openOrClose(toggle, true);
  },
  hide: (toggle: JQuery) => openOrClose(toggle, false),
  toggle(toggle: JQuery) {
    const wasOpen = containerOf(toggle).hasClass("open");
    closeAll();
    return openOrClose(toggle, !wasOpen);
  },
};

const onHover = (operation: "show" | "hide") =>
  function (this: HTMLElement) {
    const toggle = jQuery(this).find("[data-trigger=hover]").first();
    // A tap is a mouseover and then a click, which would close what the mouseover has opened.
    const canHover = !matchMedia("(hover: none)").matches;
    return toggle.length && canHover ? operations[operation](toggle) : undefined;
  };

function chooseItem(this: HTMLElement, event: JQuery.TriggeredEvent) {
  const link = jQuery(this);
  // Such a link has its `href` only so that the keyboard reaches it.
  if (link.attr("href") === "#") event.preventDefault();
  const item = link.closest("li");
  const container = link.closest(containers);
  if (isDisabled(item) || isDisabled(container)) return;
  container
    .find("input")
    .val(link.attr("value") ?? "")
    .trigger("change");
  const toggle = container.find(toggles);
  toggle.find("span").html(link.html());
  link.closest(".korb-dropdown-menu").find(".active").removeClass("active");
  item.addClass("active");
  // The menu is about to close, and would take the focus with it.
  if (document.activeElement === this) toggle.trigger("focus");
}

export function installDropdown() {
  jQuery.fn.dropdown = function (command) {
    return this.each((_, element) => {
      const toggle = jQuery(element).attr("data-toggle", "dropdown");
      if (command === "show" || command === "hide" || command === "toggle") operations[command](toggle);
    });
  };
  jQuery(document)
    .on("click", toggles, ({ currentTarget }) => operations.toggle(jQuery(currentTarget)))
    .on("click", ".select .korb-dropdown-menu a", chooseItem)
    .on("click", closeAll)
    // iOS makes no click of a tap on plain content.
    .on("touchend", ({ target }) => {
      if (!jQuery(target).closest(menus).length) closeAll();
    })
    .on("mouseover", containers, onHover("show"))
    .on("mouseleave", containers, onHover("hide"));
}
