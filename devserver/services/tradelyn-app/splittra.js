// The A/B service's SDK, as far as the footer uses it.
window.Splittra = {
  async getTreatment(test) {
    const response = await fetch(`//static.tradelyn.com/splittra/treatment?${new URLSearchParams(test)}`);
    return response.json();
  },
};
