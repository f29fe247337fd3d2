// The body of the suggestion widget's factory.
module.exports = class {
  constructor({ sugConfig: { node, sourceUrl } }) {
    const field = document.querySelector(node);
    this.form = field.form;
    const list = this.form.appendChild(document.createElement("div"));
    list.className = "search-menu";
    field.oninput = () => {
      const q = field.value;
      VNDQ.Global.util.jsonp(sourceUrl, { q }, ({ result }) => {
        // Answers can arrive out of order, so one for text that has since changed is dropped.
        if (q === field.value) list.innerHTML = result.map((words) => `<button>${words}</button>`).join("");
      });
    };
    // A button without a type submits its form. The click handler runs before that, so the form
    // goes out with the chosen words.
    list.onclick = ({ target }) => {
      field.value = target.textContent;
    };
  }
  on(_event, listener) {
    this.form.addEventListener("submit", listener);
  }
  get() {
    return [this.form];
  }
};
