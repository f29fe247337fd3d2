// Google's identity client, as far as the footer uses it. Ada is a member of the site; Nour has to register.
(() => {
  const accounts = ["Ada Okafor", "Nour Haddad"];
  let settings;

  // Builds the notification that the listener gets. The kind decides which one of the three moment
  // questions answers true, and a reason is given for dismissals.
  const moment = (kind, reason) => ({
    isDisplayMoment: () => kind === "display",
    isNotDisplayed: () => false,
    isSkippedMoment: () => kind === "skipped",
    isDismissedMoment: () => kind === "dismissed",
    getNotDisplayedReason: () => undefined,
    getDismissedReason: () => reason,
  });

  // Reports "display" once the sheet is up, then "dismissed" or "skipped" after a tap.
  // `initialize` must have run before an account is tapped, because the tap reads `settings`.
  function prompt(listener) {
    const sheet = document.createElement("div");
    sheet.id = "credential_picker_container";
    sheet.dir = "ltr";
    sheet.style.cssText =
      "position:fixed;z-index:30000;right:0;bottom:0;left:0;padding:18px;border-radius:16px 16px 0 0;background:#fff;box-shadow:0 -2px 18px #0004;font:600 15px system-ui";
    sheet.append("Sign in to Tradelyn with Google");

    function addButton(label, colors, onTap) {
      const button = sheet.appendChild(document.createElement("button"));
      button.textContent = label;
      button.style.cssText = `width:100%;height:42px;margin-top:12px;border:0;border-radius:21px;font:inherit;${colors}`;
      button.onclick = () => {
        // Removed before the action starts, so that one prompt takes one answer even while the
        // token is being fetched.
        sheet.remove();
        onTap();
      };
    }
    for (const name of accounts) {
      addButton(`Continue as ${name}`, "background:#0b57d0;color:#fff", async () => {
        const query = new URLSearchParams({ name, client: settings.client_id });
        const { token } = await (await fetch(`//accounts.google.com/issue?${query}`)).json();
        // The listener hears of the dismissal before the page receives the credential. Both wait
        // for the token.
        listener(moment("dismissed", "credential_returned"));
        settings.callback({ credential: token });
      });
    }
    addButton("No thanks", "background:#eef1f6;color:#1b2333", () => listener(moment("skipped")));
    document.body.append(sheet);
    listener(moment("display"));
  }

  function initialize(options) {
    settings = options;
  }
  window.google = { accounts: { id: { initialize, prompt } } };
})();
