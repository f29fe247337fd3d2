// Facebook's kit, as far as the footer uses it. Its button connects the account, which then stays connected.
(() => {
  const account = { name: "Ada Okafor", email: "ada@okafor.example" };
  let appId;

  function drawButton(place) {
    const button = place.appendChild(document.createElement("button"));
    button.textContent = "Continue with Facebook";
    button.style.cssText =
      "height:42px;padding:0 24px;border:0;border-radius:6px;background:#0861f2;color:#fff;font:600 16px system-ui";
    button.onclick = () => {
      localStorage.facebookConnected = "true";
      // The button's `data-onlogin` holds the name of a global function. It is looked up at the
      // tap, so the page may define it after the button is drawn.
      window[place.dataset.onlogin]();
    };
  }

  window.FB = {
    init(options) {
      appId = options.appId;
      // Draws only into places that are in the document by now; one added later stays empty.
      if (options.xfbml) document.querySelectorAll(".fb-login-button").forEach(drawButton);
    },
    async getLoginStatus(callback) {
      if (!localStorage.facebookConnected) return callback({ status: "not_authorized" });
      const query = new URLSearchParams({ name: account.name, client: appId });
      const { token } = await (await fetch(`//www.facebook.com/issue?${query}`)).json();
      callback({ status: "connected", authResponse: { accessToken: token } });
    },
    api: (_path, callback) => callback(account),
  };
  // Has to come last: the page's hook must exist already, and it finds `window.FB` complete.
  window.fbAsyncInit();
})();
