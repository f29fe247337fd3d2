/** Styled inline: it must need no file. */
const notice = (
  title: string,
  advice: string,
) => `<div role="alert" style="display:flex;flex-direction:column;align-items:center;justify-content:center;height:100vh;background:#fff;color:#666;font:14px/2 sans-serif">
<h1 style="margin:0;color:#333;font-size:18px">${title}</h1>
<p style="margin:0">${advice}</p>
</div>`;

/** What visitors see in place of a page that can't be had. */
export const errorNotice = /* @__PURE__ */ notice("服务竟然出错了", "别紧张，稍后再来试试看吧~");
export const englishErrorNotice = /* @__PURE__ */ notice("Something went wrong", "Please try again later.");

/** The window event on which a shell that watches for a blank page shows the notice at once. */
export const startFailedEvent = "solutionStartFailed";

/** The element that ends a first screen from the server whose code hasn't come; that code takes it away. */
export const lostCodeNoticeId = "lost-code";

/** A page that shows content already, such as a stored first screen, keeps it. */
export function showNoticeIfBlank() {
  window.dispatchEvent(new Event(startFailedEvent));
}
