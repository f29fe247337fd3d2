// A fake of the real-name certification check. The page's query names the account.
window.stlqRealCert = {
  async croCheck() {
    const response = await fetch(`//account.statlynx.com/cert/status${location.search}`).catch(() => {});
    if (response?.ok) postMessage({ stlqRealCertStatus: (await response.json()).status }, location.origin);
  },
};
