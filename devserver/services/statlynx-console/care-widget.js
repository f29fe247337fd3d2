// A fake of the customer-care widget: a button in the corner that opens a note.
window.orvqcareObject = class {
  constructor() {
    const widget = document.createElement("details");
    widget.style.cssText =
      "position:fixed;right:24px;bottom:24px;padding:10px 18px;border-radius:20px;background:#2f54eb;color:#fff";
    widget.innerHTML =
      '<summary style="display:block;cursor:pointer">在线客服</summary><p>您好，客服每天 9:00–21:00 在线。</p>';
    document.body.append(widget);
  }
};
