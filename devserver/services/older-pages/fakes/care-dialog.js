// A fake of the customer-care dialog: the bot's page in a frame.
window.orvqcareDialogAsyncInit(
  class {
    constructor(options) {
      const dialog = document.createElement("dialog");
      dialog.style.cssText = `margin:auto;padding:16px;border:0;border-radius:8px;z-index:${options["z-index"]}`;
      dialog.innerHTML = `<form method="dialog" style="text-align:right"><button style="padding:2px 12px">关闭</button></form>
        <iframe title="在线咨询" width="360" height="260" style="border:0"></iframe>`;
      document.body.append(dialog);
      this.ui = {
        // The frame gets its address only now, so the bot's page isn't loaded before the dialog is
        // first opened.
        emit() {
          dialog.querySelector("iframe").src = `${options.botUrl}?from=${options.from}`;
          dialog.showModal();
        },
      };
    }

    /**
     * The timeout runs the callback after the current script has finished, so the caller can
     * complete its own setup first.
     */
    onRendered(callback) {
      setTimeout(callback);
    }
  },
);
