// A fake of the real-name certification check. The page's query names the account.
window.stlqRealCert = {
  async croCheck() {
    const url = `//account.statlynx.com/cert/status${location.search}`;
    const answer = await fetch(url)
      .then((response) => response.ok && response.json())
      .catch(() => {});
    if (answer) postMessage({ stlqRealCertStatus: answer.status }, location.origin);
  },
};
