/** What visitors see in place of a page that can't be had. Styled inline: it must need no file. */
export const errorNotice = `<div role="alert" style="display:flex;flex-direction:column;align-items:center;justify-content:center;height:100vh;background:#fff;color:#666;font:14px/2 sans-serif">
<h1 style="margin:0;color:#333;font-size:18px">服务竟然出错了</h1>
<p style="margin:0">别紧张，稍后再来试试看吧~</p>
</div>`;
