// The first-generation error tracker.
window.Faultline = {
  send({ url, category, sampling }) {
    // Each field is a letter and its value in brackets, so category 3 becomes `[c3]`.
    const msg = `[u${url}][t${Date.now()}][c${category}][r${sampling}]`;
    new Image().src = `//stat.orvqlog.com/faultline.2?type=9&id=faultline&msg=${encodeURIComponent(msg)}`;
  },
};
