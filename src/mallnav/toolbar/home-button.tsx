import { h, useLayoutEffect, useState } from "../../platform/components";

const scrollDurationMs = 100;

/** The selected home tab. More than a screen down the page, it leads back to the top. */
export function HomeButton() {
  const [isScrolled, setScrolled] = useState(false);

  useLayoutEffect(() => {
    const viewportHeight = innerHeight;
    if (!viewportHeight) return undefined;
    const onScroll = () => setScrolled(pageYOffset > viewportHeight);
    // Who comes back to the page may start further down.
    onScroll();
    window.addEventListener("scroll", onScroll);
    return () => window.removeEventListener("scroll", onScroll);
  }, []);

  return (
    <button
      type="button"
      className="tab"
      aria-current="page"
      aria-label={isScrolled ? "回到顶部" : "首页"}
      onClick={isScrolled ? scrollToTop : undefined}
    >
      <span className={isScrolled ? "home-selected scrolled" : "home-selected"} />
    </button>
  );
}

function scrollToTop() {
  const startOffset = pageYOffset;
  const startTime = Date.now();
  requestAnimationFrame(function step() {
    const remaining = Math.max(0, 1 - (Date.now() - startTime) / scrollDurationMs);
    scrollTo(0, startOffset * remaining);
    if (remaining) requestAnimationFrame(step);
  });
}
