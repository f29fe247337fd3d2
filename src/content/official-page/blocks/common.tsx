import { type ComponentChildren, h, Link, type Style, View } from "../../../platform/components";
import type { Texts } from "../page-data";

interface Styled {
  style?: Style;
}

/** Decorative unless it has an `alt`. Without a URL, the box keeps its size and stays empty. */
export function Picture({ src, alt = "", className }: Texts<"src" | "alt" | "className">) {
  // `loading` must be set before `src`, or Safari fetches at once.
  return <img className={className} loading="lazy" src={src} alt={alt} />;
}

export const CommonTitle = ({ title, desc, style }: Texts<"title" | "desc"> & Styled) => (
  <View className="common-title-wrap" style={style}>
    {title && <h2>{title}</h2>}
    {desc && <p>{desc}</p>}
  </View>
);

export const SubTitle = ({ title, desc1, desc2, style }: Texts<"title" | "desc1" | "desc2"> & Styled) => (
  <View className="common-sub-title" style={style}>
    <b>{title}</b>
    {desc1 && <p>{desc1}</p>}
    {desc2 && <p>{desc2}</p>}
  </View>
);

export function CommonLink({ link, title, style }: Texts<"link" | "title"> & Styled) {
  if (!link || !title) return null;
  return (
    <Link className="commom-link" href={link} style={style}>
      {title}
    </Link>
  );
}

/** Ends a scrolling row: browsers drop the row's own padding on that side. */
export const RightLine = () => (
  <div className="right-line" aria-hidden="true">
    1
  </div>
);

export const Scroller = ({ style, children }: Styled & { children: ComponentChildren }) => (
  <div className="chmz-mod-common-scroll">
    <View className="chmz-mod-common-scroll-in" style={style}>
      {children}
      <RightLine />
    </View>
  </div>
);

export const withSeparators = (items: ComponentChildren[], separator: () => ComponentChildren) =>
  items.map((item, index) => [index > 0 && separator(), item]);

export const Tags = ({ tags }: { tags: string[] }) => (
  <p className="tags">
    {withSeparators(
      tags.map((tag) => <span className="tag">{tag}</span>),
      () => (
        <i className="tag-line" />
      ),
    )}
  </p>
);
