/*
 * Shows a news link, a row of products and a list of flagship products, each read from its own
 * member of the section's data. In the product row only the button is a link, while a flagship
 * product is a link as a whole.
 */
import { h } from "../../../platform/components";
import { asRecord } from "../../../shared/values/objects";
import { CommonTitle, Picture } from "../blocks/common";
import { readList, readTexts, type SectionProps } from "../page-data";

/**
 * `noopener` keeps the opened page from reaching this one through `window.opener`.
 */
const inNewWindow = { target: "_blank", rel: "noopener" };

export function Products({ data }: SectionProps) {
  // `product` and `superProduct` are lists, while `news` is a single record.
  const { news, product, superProduct } = asRecord(data);
  return (
    <div className="chmz-mod-product" data-spm="product">
      <News data={news} />
      <div className="product-row">
        {readList(product, "name", "icon", "brief", "text", "href").map(
          ({ name, icon, brief, text, href }) => (
            <div className="product">
              <Picture src={icon} />
              <h3>{name}</h3>
              <p>{brief}</p>
              <a className="button button-plain" href={href} data-spm="product-meeting" {...inNewWindow}>
                {text}
              </a>
            </div>
          ),
        )}
      </div>
      <CommonTitle title="Chimeo重磅产品" />
      {readList(superProduct, "name", "icon", "bgUrl", "desc", "href").map(
        ({ name, icon, bgUrl, desc, href }) => (
          <a className="flagship" href={href} data-spm="product-zhuanye" {...inNewWindow}>
            <Picture className="background" src={bgUrl} />
            <Picture className="flagship-icon" src={icon} />
            <h3>{name}</h3>
            <p>{desc}</p>
          </a>
        ),
      )}
    </div>
  );
}

/**
 * The link is drawn even when its texts are missing. `readTexts` turns an empty `hotUrl` into
 * undefined, which leaves the anchor without an `href`.
 */
function News({ data }: SectionProps) {
  const news = readTexts(data, "hotKey", "hotValue", "hotTitle", "hotDesc", "hotBg", "hotUrl");
  return (
    <a className="news" href={news.hotUrl} data-spm="product-news" {...inNewWindow}>
      <Picture className="background" src={news.hotBg} />
      <p className="news-row">
        <b>{news.hotKey}</b>
        <span>{news.hotValue}</span>
      </p>
      <h2>{news.hotTitle}</h2>
      <p>{news.hotDesc}</p>
    </a>
  );
}
