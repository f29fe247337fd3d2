// A fake of the analysis plugin: it only says where it was loaded from.
{
  const plugin = { url: document.currentScript.src };
  if (window.define?.amd) define("@orvq/vuz-tracker-plugin-adata/load", [], () => plugin);
  else window.VUZPluginAdata = plugin;
}
