/**
 * Focuses the page's search field on request, unless the visitor's focus is already on something
 * else.
 */
export default {
  build(options: { autoFocus: boolean }) {
    const isFocusFree = document.activeElement === document.body;
    if (options.autoFocus && isFocusFree) document.getElementById("mq")?.focus({ preventScroll: true });
    return { options };
  },
};
