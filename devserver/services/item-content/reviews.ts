/*
 * Makes up the reviews of an item from a few fixed texts, nicks and the offer's own variants. The
 * whole list is rebuilt on every call and then filtered and paged, so pages fit together without
 * any stored state.
 */
import type { ReviewSummary } from "../../../src/itemdetail/model/documents.ts";
import { viewUrl } from "../items/images.ts";
import type { Offer } from "../items/offer.ts";

const texts: [tag: string, text: string][] = [
  ["很新鲜", "第二次买了，比楼下超市的新鲜，家里老人小孩都爱吃。客服回复也快。"],
  ["包装严实", "包装很用心，一层一层垫得严严实实，到手一点磕碰都没有，送人也体面。"],
  ["物流快", "晚上下单，第三天一早就到了，快递小哥还送上了楼。"],
  ["分量足", "特意称了一下，去掉箱子还多出一点，这个价格很实在。"],
  ["很新鲜", "日期很新，打开就能闻到香味，和图片上一样。"],
  ["有点贵", "品质没得说，就是比去年贵了一些，等活动再囤。"],
];
const nicks = ["暖***阳", "小***鱼", "林***间", "阿***禾", "m***8"];
const criticism = "有点贵";
const foodTags = ["很新鲜", "分量足"];
const reviewCount = 26;
const dayMs = 86_400_000;

/** Items share their made-up reviews. */
export function reviewPage(
  { goods, variants, isDevice }: Offer,
  { pageSize = 10, pageNum = 1, tag = "" },
): ReviewSummary {
  // Devices lose the texts about food, which leaves three of the six.
  const fitting = isDevice ? texts.filter(([tag]) => !foodTags.includes(tag)) : texts;
  // Texts repeat in turn: with all six, "很新鲜" stands at two positions and gets 5 + 4 = 9 of the 26
  // reviews. Each review is a day older than the one before, and every fourth, starting with the
  // first, has pictures.
  const all = Array.from({ length: reviewCount }, (_, index) => {
    const [tag, rateContent] = fitting[index % fitting.length]!;
    return {
      tag,
      rateContent,
      displayUserNick: nicks[index % nicks.length],
      rateDate: new Date(Date.now() - (index + 1) * dayMs).toISOString(),
      auctionSku: variants[index % variants.length]?.name,
      pics: index % 4 ? undefined : [viewUrl(goods, "table"), viewUrl(goods, "parcel")],
    };
  });
  // An empty tag lets every review through.
  const withTag = (wanted: string) => all.filter((review) => !wanted || review.tag === wanted);
  // Pages count from 1: page 3 of ten covers positions 20 to 29 and holds the last six reviews.
  // `totalCount` follows the chosen tag, while the counts beside the tags don't change with it.
  return {
    totalCount: withTag(tag).length,
    tags: [...new Set(fitting.map(([tag]) => tag))].map((tag) => ({
      tag,
      count: withTag(tag).length,
      posi: tag === criticism ? -1 : 1,
    })),
    rateList: withTag(tag).slice((pageNum - 1) * pageSize, pageNum * pageSize),
  };
}
