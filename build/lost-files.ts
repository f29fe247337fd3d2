/**
 * Stands in the head of every document, for what the page's own code can't mend.
 *
 * A script of the document that is lost leaves the page without part of its code: it is opened anew once a lost
 * connection is back, which may be before the loss is noticed. Whoever has begun to tap or type keeps it: some code may
 * have come, and what they have chosen would be gone.
 *
 * Browsers put a frame and an icon where an image can't be had. One without a text of its own leaves its place empty
 * instead, until it comes after all. It is hidden by an animation, since code that takes over a server's markup takes
 * away attributes and styles that it doesn't know.
 */
export const lostFilesScript = `(function () {
  var isScriptLost = false;
  var isLineBack = false;
  var isInUse = false;
  function openAnew() {
    if (isScriptLost && isLineBack && !isInUse) location.reload();
  }
  function hide(image) {
    var hiding = image.animate({ opacity: [0, 0] }, { duration: 1, fill: "forwards" });
    image.addEventListener("load", function () { hiding.cancel(); }, { once: true });
  }
  addEventListener("error", function (event) {
    var element = event.target;
    if (element.tagName === "IMG" && !element.alt && element.animate) hide(element);
    // Who adds a script by code deals with its loss, and so does a first screen from the server.
    if (element.tagName === "SCRIPT" && !element.async && !window.__earlyTaps) {
      isScriptLost = true;
      openAnew();
    }
  }, true);
  ["click", "input"].forEach(function (type) {
    addEventListener(type, function () { isInUse = true; }, true);
  });
  addEventListener("online", function () {
    isLineBack = true;
    openAnew();
  });
})();`;
