// The smart banner's loader. On the item page its "app" is the simulated one, and with `callUp` in the page's query
// it asks the page's modules to send their visitors there. On other pages it tries the app's scheme.
(() => {
  const openTimeoutMs = 1500;
  // Callbacks that came through `ready` before `init`; they wait here until `control` exists.
  const waiting = [];
  let control;

  function openSimulatedApp(href) {
    const url = new URL(href);
    url.searchParams.set("as", "app");
    location.assign(url);
  }

  // The hidden frame tries the scheme without leaving the page. After 1.5 seconds the callback
  // gets `document.hidden`: true suggests that an app has come to the front.
  function openRealApp(href, callback) {
    const frame = Object.assign(document.createElement("iframe"), { hidden: true });
    document.body.appendChild(frame).src = `vndqopen://m.vendaro.com/open?h5Url=${encodeURIComponent(href)}`;
    setTimeout(() => callback?.(document.hidden), openTimeoutMs);
  }

  function drawButton(onclick) {
    const button = Object.assign(document.createElement("button"), { textContent: "打开APP", onclick });
    button.style.cssText =
      "padding:3px 10px;border:1px solid;border-radius:13px;background:none;color:#d8102c;font-size:12px";
    return button;
  }

  function showBanner(settings, href) {
    const smartDom = document.createElement("aside");
    smartDom.className = "sb-banner";
    smartDom.style.cssText =
      "position:sticky;top:0;left:0;z-index:999;display:flex;align-items:center;gap:10px;box-sizing:border-box;width:100%;padding:8px 12px 8px 0;background:#fff;color:#333;font-size:13px";
    smartDom.innerHTML = `<button aria-label="关闭" style="width:34px;height:36px;margin-right:-10px;border:0;background:none;color:#666;font-size:20px">×</button>
<img src="//img.orvqcdn.com/app-wake/vendaro.svg" alt="" width="36" height="36"><span style="flex:1">${settings.title}</span>`;
    smartDom.append(drawButton(() => openRealApp(href)));
    smartDom.firstChild.onclick = () => {
      smartDom.remove();
      settings.hideCB?.();
    };
    document.body.prepend(smartDom);
    // The banner's element is passed as `this`, so a `showCB` written as an arrow function can't
    // reach it.
    settings.showCB?.call({ smartDom });
  }

  const banner = {
    getInstance: ({ href }) => ({
      // With a second argument it tries the real app and reports back; without one it reloads the
      // page's URL with `as=app`.
      redirect: (_force, call) => (call ? openRealApp(call.href, call.callback) : openSimulatedApp(href)),
    }),
    getBizText: () => ({ title: "用手机Vendaro，逛得更顺手", theme: { banner: {} } }),
    sbLogic(settings) {
      const { theme, href = location.href } = settings;
      const place = document.getElementById(theme.banner.elID);
      // A page that names an existing element gets just a button in it. Neither the banner nor the
      // automatic opening follows, whatever `control` says.
      if (place) return place.append(drawButton(() => openSimulatedApp(href)));
      if (control.isShow) showBanner(settings, href);
      if (control.isInvoke) openRealApp(href);
    },
  };
  const notify = (callback) => callback(banner, control);

  const loader = {
    init({ bizKey, pageCode }) {
      if (bizKey !== "vendaro" || !pageCode) throw new Error("smart banner: unknown bizKey or pageCode");
      const { userAgent } = navigator;
      const isOffered = /iPhone|Android/.test(userAgent) && !userAgent.includes("OrvqApp(");
      // The item page with `?callUp=1` gets `isShow` true and `isInvoke` false: a banner, but no
      // automatic opening. Elsewhere both are true on a phone outside the app.
      control =
        pageCode === "mallDetail"
          ? { isShow: location.search.includes("callUp="), isInvoke: false, autoLinkKey: "vendaro" }
          : { isShow: isOffered, isInvoke: isOffered, autoLinkKey: "vendaro" };
      // The page may change `control` in place here; what it returns is ignored. This must come
      // before the waiting callbacks, which read the result.
      window.smbInvokeControlDecorator?.(control);
      // `splice(0)` empties the queue, so a second `init` doesn't call them again.
      waiting.splice(0).forEach(notify);
    },
    ready: (callback) => (control ? notify(callback) : waiting.push(callback)),
  };
  window["@orvq/lib-smartbanner-plus-loader"] = loader;

  const automatic = window.orvq_smartbanner_config;
  if (automatic) {
    // `init` has to run first, since `sbLogic` reads `control`.
    loader.init(automatic);
    banner.sbLogic({ ...banner.getBizText(), href: automatic.targetUrl });
  }
})();
