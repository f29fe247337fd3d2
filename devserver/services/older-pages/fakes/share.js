// A fake of the share panel.
define(
  "@orvq/mui-share/index",
  () =>
    class {
      constructor(content) {
        this.content = content;
      }

      popup() {
        // Every call builds a new dialog, which removes itself on closing, so that repeated calls
        // don't pile up in the page.
        const { title, comment, url, picUrl } = this.content;
        const dialog = document.createElement("dialog");
        dialog.style.cssText = "margin:auto;padding:20px;border:0;border-radius:12px;text-align:center";
        dialog.innerHTML = `<img width="120" height="120" alt=""><p></p>
          <form method="dialog"><input readonly aria-label="链接" style="margin:12px 0;padding:6px;width:100%">
          <button style="padding:6px 24px">关闭</button></form>`;
        // The content is set through properties and not in the markup above, so its characters
        // aren't parsed as HTML.
        dialog.querySelector("img").src = picUrl;
        dialog.querySelector("p").textContent = `${title}：${comment}`;
        dialog.querySelector("input").value = url;
        dialog.onclose = () => dialog.remove();
        // The dialog must be in the document first, as showModal() throws otherwise.
        document.body.append(dialog);
        dialog.showModal();
      }
    },
);
