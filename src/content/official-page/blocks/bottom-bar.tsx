/*
 * Offers registration and download at the bottom of the page. Both links navigate by their own
 * `href`; the download click is also recorded with its position.
 */
import { h } from "../../../platform/components";
import { recordClick } from "../tracking";
import { downloadUrl, registrationUrl } from "../urls";

export const BottomBar = () => (
  <div className="chmz-mod-bottom" data-spm="bottom">
    <a className="button button-plain" href={registrationUrl}>
      免费注册
    </a>
    <a className="button" href={downloadUrl} onClick={() => recordClick("download", "pos=bottom")}>
      立即下载
    </a>
  </div>
);
