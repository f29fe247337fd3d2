// Shows the check that a response asks for over the page. Calls that come meanwhile share its outcome.
window.sentrelSeedHandler = class {
  handler({ result, validated, config }) {
    const { url } = typeof result === "string" ? JSON.parse(result) : result;
    // A limit, or a URL without an http or https scheme of its own, fails at once and opens no
    // frame.
    if (validated.type === "limit" || !/^https?:/.test(url)) return config.fail();
    // Cleared once settled, so a later call opens a new frame.
    this.outcome ??= this.ask(url).finally(() => (this.outcome = undefined));
    this.outcome.then((hasPassed) => (hasPassed ? config.done() : config.fail()));
  }

  ask(url) {
    const frame = Object.assign(document.createElement("iframe"), { id: "sentrel-dialog-content", src: url });
    frame.style.cssText = "position:fixed;left:0;top:0;width:100%;height:100%;border:0;z-index:2147483647";
    document.body.append(frame);
    return new Promise((resolve) => {
      addEventListener("message", function onMessage({ source, origin, data }) {
        // Other windows can post messages too, so just this frame is heard, and only from the
        // URL's origin.
        if (source !== frame.contentWindow || origin !== new URL(url).origin) return;
        const { type, content } = JSON.parse(data);
        if (type !== "child") return;
        removeEventListener("message", onMessage);
        frame.remove();
        // A message without an `smToken` key resolves to false, and the waiting calls fail.
        resolve("smToken" in JSON.parse(content));
      });
    });
  }
};
