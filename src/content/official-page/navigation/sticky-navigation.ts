const shadowFromPx = 10;
const barFixed = "chmz-mod-nav-bar-fixed";

/** Pins the navigation bar while the page scrolls up, and the intro's tabs once they have reached the top. */
export function startStickyNavigation() {
  let lastPosition = 0;
  let isFramePending = false;

  function onFrame() {
    const position = document.documentElement.scrollTop || document.body.scrollTop;
    pinBars(position, lastPosition >= position);
    lastPosition = position;
    isFramePending = false;
  }

  window.addEventListener("scroll", () => {
    if (!isFramePending) requestAnimationFrame(onFrame);
    isFramePending = true;
  });
}

// With its second argument, `toggle` writes nothing when the class is already as it should be.
function pinBars(position: number, isScrollingUp: boolean) {
  const bar = document.querySelector(".chmz-mod-nav-bar")?.classList;
  const tabs = document.querySelector(".chmz-mod-intro-tab")?.classList;
  const introTop = document.querySelector<HTMLElement>(".chmz-mod-intro")?.offsetTop ?? Infinity;
  const isPastIntroTop = position > introTop;

  tabs?.toggle("chmz-mod-intro-tab-fixed", isPastIntroTop);
  if (isPastIntroTop) tabs?.toggle("chmz-mod-intro-tab-fixed-drop", isScrollingUp);
  if (isPastIntroTop && bar?.contains(barFixed) === isScrollingUp) return;
  bar?.toggle(barFixed, isScrollingUp);
  bar?.toggle("chmz-mod-nav-bar-shadow", position > shadowFromPx);
}
