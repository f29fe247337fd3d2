// The smart banner's loader. Its "app" is the simulated one. With `callUp` in the page's query it also asks the
// page's modules to send their visitors there.
(() => {
  const waiting = [];
  let isStarted = false;

  function openInApp(href) {
    const url = new URL(href);
    url.searchParams.set("as", "app");
    location.assign(url);
  }

  const banner = {
    getInstance: ({ href }) => ({ redirect: () => openInApp(href) }),
    getBizText: () => ({ theme: { banner: {} } }),
    sbLogic({ theme }) {
      const button = document.createElement("button");
      button.textContent = "打开APP";
      button.style.cssText =
        "padding:3px 10px;border:1px solid;border-radius:13px;color:#d8102c;font-size:12px";
      button.onclick = () => openInApp(location.href);
      document.getElementById(theme.banner.elID)?.append(button);
    },
  };
  const answer = (callback) =>
    callback(banner, {
      isShow: location.search.includes("callUp="),
      isInvoke: false,
      autoLinkKey: "vendaro",
    });

  window["@orvq/lib-smartbanner-plus-loader"] = {
    init() {
      isStarted = true;
      waiting.splice(0).forEach(answer);
    },
    ready: (callback) => (isStarted ? answer(callback) : waiting.push(callback)),
  };
})();
