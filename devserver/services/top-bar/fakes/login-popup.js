// The body of the login popup's factory: the small sign-in page in a dialog.
let dialog;

exports.hide = () => dialog?.close();

exports.show = (...args) => {
  // The callback for a successful sign-in is the last argument, however many come before it; those
  // are ignored.
  const done = args.pop();
  dialog?.remove();
  dialog = document.body.appendChild(document.createElement("dialog"));
  dialog.ariaLabel = "登录";
  dialog.style.cssText = "border:0;border-radius:12px;box-shadow:0 0 0 100vmax #0006;padding:0";
  dialog.innerHTML = `<iframe title="登录" src="//passport.vendaro.com/littleLogin/littleLogin.htm" style="border:0;display:block;height:240px;width:340px"></iframe>
    <form method="dialog"><button aria-label="关闭" style="font-size:20px;padding:8px 16px;position:absolute;right:0;top:0">×</button></form>`;
  const frame = dialog.firstElementChild;
  // The source is compared first, so that messages from other windows are not parsed: `JSON.parse`
  // would throw on text that isn't JSON. The popup closes before the caller's callback runs.
  addEventListener("message", ({ source, data }) => {
    if (source !== frame.contentWindow || JSON.parse(decodeURIComponent(data)).resultCode !== "SUCCESS")
      return;
    exports.hide();
    done();
  });
  dialog.showModal();
};
