// What the review summary and the full list share.
import { defaultAvatar } from "../../shared/settings/item-detail";
import { type Content, closeGaps, div, element, gateway, lazyImage, span } from "../kit";
import type { Review, ReviewSummary } from "../model/documents";
import type { Params } from "../model/sku-types";

/**
 * Ten characters, so a `rateDate` of "2030-01-02 03:04" is shown as "2030-01-02".
 */
const dateLength = "2024-01-31".length;
const maxTags = 6;

/**
 * A query may override `needTags`, but not `tagsCount`, which comes after the spread.
 */
export async function fetchReviews(query: Params) {
  const { data } = await gateway().request<ReviewSummary>({
    api: "gatx.lumeria.rateweb.DetailRateService.coronetGetRateList",
    v: "1.0",
    data: { needTags: true, ...query, tagsCount: maxTags },
    ecode: 0,
    AntiCreep: true,
  });
  closeGaps(data);
  return data;
}

/** The detail data calls them keywords; the service, tags. */
export function tagsOf({ keywords, tags }: ReviewSummary) {
  // Keywords win whenever the field is there, even as an empty list, since `??` passes over null
  // and undefined only.
  const all = keywords?.map(({ word, type, count }) => ({ tag: word, posi: type, count })) ?? tags ?? [];
  // Entries without a word are dropped before the cut to six, so they don't use up a place. A
  // count of 1 turns "a" into "a(1)"; 0 is still shown, while a missing count leaves the bare tag.
  return all
    .filter(({ tag }) => tag)
    .slice(0, maxTags)
    .map(({ tag = "", posi, count }) => ({
      tag,
      label: count === undefined || count === null ? tag : `${tag}(${count})`,
      className: Number(posi) < 0 ? "mui-tagscloud-bad" : "",
    }));
}

/**
 * Takes reviews in two shapes, told apart by `dateTime`: with it, `content` is the text and the
 * date is shown uncut; without it, `rateContent` comes first and `rateDate` is shortened.
 */
export function reviewEntry(review: Review, photos?: Content) {
  const { headPic, headExtraPic, memberIcon, dateTime } = review;
  const author = div(
    "author",
    lazyImage(headPic || defaultAvatar, "", { class: "avatar" }),
    headExtraPic && lazyImage(headExtraPic, "", { class: "inline-icon" }),
    span("", review.displayUserNick || review.userName),
    memberIcon && lazyImage(memberIcon, "", { class: "inline-icon" }),
  );
  const date = dateTime || review.rateDate?.slice(0, dateLength);
  return element(
    "article",
    { class: "review" },
    author,
    element("p", {}, dateTime ? review.content : review.rateContent || review.content),
    photos,
    element("p", { class: "aside" }, span("", date), span("", review.auctionSku || review.skuInfo)),
  );
}
