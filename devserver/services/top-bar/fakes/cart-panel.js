// The panel of the top bar's cart menu.
{
  const styles = `<style>
    #J_MiniCart .menu-bd-panel li { align-items: center; display: flex; gap: 10px; padding: 6px }
    #J_MiniCart .menu-bd-panel img { border-radius: 6px; width: 44px }
    #J_MiniCart .menu-bd-panel small { display: block }
    #J_MiniCart .menu-bd-panel b { margin-left: auto; white-space: nowrap }
    #J_MiniCart .to-cart { background: #c93c00; border-radius: 14px; color: #fff; display: block; line-height: 28px; margin: 6px; text-align: center }
  </style>`;

  window.MiniCart = {
    // Blank text falls back to the notice that the cart can't be viewed, so the panel is not left
    // empty.
    _parseMsg: (text) =>
      `<p style="padding:16px;text-align:center">${text.trim() || "购物车暂时无法查看"}</p>`,
    reset() {},
    init() {
      this.render();
    },
    render() {
      VNDQ.Global.util.jsonp("//cart.vendaro.com/trail_mini_cart.htm", (lines) => {
        // Shows at most five lines. HTML lets `</li>` be left out, so joining with `<li>` is
        // enough: `a` and `b` give `<ul><li>a<li>b</ul>`.
        const list = lines.length
          ? `<ul><li>${lines.slice(0, 5).join("<li>")}</ul>`
          : this._parseMsg("购物车还是空的");
        const toCart = '<a class="to-cart" href="//cart.vendaro.com/cart.htm">查看我的购物车</a>';
        // Replaces the whole panel, styles included, so rendering again doesn't pile up copies.
        document.querySelector("#J_MiniCart .menu-bd-panel").innerHTML = styles + list + toCart;
      });
    },
  };
}
