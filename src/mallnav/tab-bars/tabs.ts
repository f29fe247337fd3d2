export const tabsOf = (bar: HTMLElement) =>
  Array.from(bar.querySelectorAll<HTMLAnchorElement>(".tabbar-item"));

export const iconOf = (tab: HTMLElement) => tab.querySelector(".tabbar-item-img");

export function setLabel(tab: HTMLElement, title: string) {
  const label = tab.querySelector(".tabbar-text");
  if (label && title) label.textContent = title;
}

/** Such a tab leads out of the channel: the app opens a window of its own for it. */
export const opensWindow = (tab: HTMLElement) => tab.getAttribute("disabled") === "disabled";
