const always = () => true;

/**
 * For code that opens the page anew by itself: with no connection, a reload would cost the visitor what there is of the
 * page. Documents that aren't ours can't wait for one.
 */
export function openAnew(isNeeded = always) {
  if (window.__openAnew) window.__openAnew(isNeeded);
  else if (isNeeded()) location.reload();
}
