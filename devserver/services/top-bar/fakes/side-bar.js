// The body of the side bar's factory.
const links = {
  cart: '<a href="//cart.vendaro.com/cart.htm">购物车</a>',
  feedback: '<a href="//service.vendaro.com/">反馈</a>',
  top: '<a href="#">回顶部</a>',
};

module.exports = class {
  static config() {}
  /**
   * `blackList` must be an array; without `items`, all links are candidates, in the order of
   * `links`.
   */
  constructor({ blackList, items = Object.keys(links) }) {
    this.items = items.filter((item) => !blackList.includes(item));
  }
  render() {
    const style =
      "background:#fff;border-radius:8px 0 0 8px;bottom:80px;box-shadow:0 2px 8px #0002;display:grid;font-size:12px;gap:14px;padding:14px 8px;position:fixed;right:0";
    // An item that has no link gives undefined, which `join` turns into nothing, so unknown names
    // are skipped silently.
    const content = this.items.map((item) => links[item]).join("");
    document.body.insertAdjacentHTML(
      "beforeend",
      `<aside aria-label="工具栏" style="${style}">${content}</aside>`,
    );
  }
};
