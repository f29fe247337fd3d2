// Opens a page in the marketplace's app, from a mini-program of the payment app.
define("mvndq/coinvera-app-utils/index", () => ({
  callupVendaro({ h5Url }) {
    location.href = `vndqopen://m.vendaro.com/open?h5Url=${encodeURIComponent(h5Url)}`;
  },
}));
