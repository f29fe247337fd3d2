/*
 * Shows solutions as picture cards in a scrolling row. `readList` picks the four named texts out
 * of the unchecked list, and `Scroller` adds the end piece of the row.
 */
import { h } from "../../../platform/components";
import { readList, type Texts } from "../page-data";
import { CommonTitle, Picture, Scroller } from "./common";
import { Icon } from "./icon";

type SolutionProps = Texts<"title" | "desc" | "keyType"> & { list: unknown };

/**
 * A card is a single link around all its content. "了解详情" and its arrow are therefore plain text
 * and decoration, and need no link of their own.
 */
export const Solution = ({ title, desc, list, keyType = "" }: SolutionProps) => (
  <div className="chmz-mod-solution" data-spm={`solution-${keyType}`}>
    <CommonTitle title={title} desc={desc} />
    <Scroller>
      {readList(list, "name", "desc", "img", "href").map((item) => (
        <a className="card picture-card" href={item.href}>
          <Picture src={item.img} />
          <h3>{item.name}</h3>
          <p>{item.desc}</p>
          <p className="more">
            了解详情
            <Icon name="arrowRight" />
          </p>
        </a>
      ))}
    </Scroller>
  </div>
);
