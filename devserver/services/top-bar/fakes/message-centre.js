// The body of the message centre's factory.
const piece = (name) => document.querySelector(`.J_Notiqo_${name}`);

function load(query) {
  VNDQ.Global.util.jsonp("//i.vendaro.com/messages.do", query, (unread) => {
    // The answer comes later, when the bar's elements may not be there.
    if (!piece("Logo")) return;
    piece("Logo_Icon").style.display = "";
    piece("Logo_Unread").textContent = unread.length || "";
    const lines = (unread.length ? unread : ["没有新消息"]).map(
      (line) => `<p style="padding:8px">${line}</p>`,
    );
    const markRead = '<button class="h" style="cursor:pointer;padding:8px">全部标为已读</button>';
    piece("Panel_Apps").innerHTML = lines.join("") + (unread.length ? markRead : "");
    // Assigning `onclick` replaces the handler of the previous load, where a listener would be
    // added again. The button loads with `read`, and the empty answer redraws the panel.
    piece("Panel_Apps").onclick = ({ target }) => target.matches("button") && load({ read: 1 });
  });
}

window.Notiqo = { base: { init: () => load({}), renderHover: () => load({}), destroy() {} } };
Notiqo.base.init();
