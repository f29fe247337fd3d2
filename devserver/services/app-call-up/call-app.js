// Opens a page in the marketplace's app, from a partner's app.
window["@orvq/callapp-vendaro"] = (url, { scheme }) => {
  location.href = `${scheme}://m.vendaro.com/open?h5Url=${encodeURIComponent(url)}`;
};
