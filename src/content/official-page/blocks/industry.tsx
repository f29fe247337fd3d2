/*
 * Shows a section of customer pictures with a title and a link to the customer cases. Without an
 * `href`, `CommonLink` draws nothing and the pictures stay.
 */
import { h, View } from "../../../platform/components";
import { readList, type Texts } from "../page-data";
import { recordClick } from "../tracking";
import { CommonLink, CommonTitle, Picture } from "./common";

type IndustryProps = Texts<"title" | "desc" | "href" | "keyType"> & { list: unknown };

/**
 * The pictures are not links. Their clicks bubble up to the wrapper, which records them under one
 * name, without telling which picture was tapped.
 */
export const Industry = ({ title, desc, href, list, keyType = "" }: IndustryProps) => (
  <div className="chmz-mod-industry" data-spm={`industry-${keyType}`}>
    <CommonTitle title={title} desc={desc} />
    <CommonLink title="查看客户案例" link={href} />
    <View className="industry-imgs" onClick={() => recordClick("industry")}>
      {readList(list, "img").map(({ img }) => (
        <Picture src={img} />
      ))}
    </View>
  </div>
);
