// A fake of the smart banner, which shows itself once it is loaded.
define("@orvq/mui-lib-smartbanner/index", () => {
  const banner = document.createElement("aside");
  banner.style.cssText =
    "position:fixed;inset:auto 0 0;z-index:999;background:#222;color:#fff;font:14px/44px sans-serif;text-align:center";
  banner.textContent = "打开 App，享更多优惠";
  banner.onclick = () => banner.remove();
  document.body.append(banner);
});
