/*
 * Shows reviews page by page, with tag buttons to filter them and photos that open in a viewer.
 * The constructor attaches three parts, for tags, entries and a foot line, and loads the first
 * page. Each load appends its entries, and while more remain it hangs the next load on the foot
 * line coming into view. A tag tap starts again at page one, and a shared request number makes
 * answers to older loads harmless.
 */
import { DatalazyPlugin } from "../../../render/components/image-fitting";
import { button, div, fill, lazyImage, pageApp, retryNotice } from "../../kit";
import LazyLoader from "../../libraries/lazy-loader";
import type { ReviewSummary } from "../../model/documents";
import type { Id } from "../../model/sku-types";
import type PhotoViewer from "../../widgets/photo-viewer";
import { fetchReviews, reviewEntry, tagsOf } from "../review-markup";

interface ReviewListOptions extends Partial<Record<"itemId" | "groupId" | "sellerId", Id>> {
  /** The selector of its place. */
  el: string;
  isShowTagsCloud?: boolean;
}

const pageSize = 10;

/** All reviews of an item, a page at a time, or those with one tag. */
export default class ReviewList {
  readonly dllInstance = new LazyLoader({ autoDestroy: false, diff: { bottom: 200 } });
  private cloud = div("mui-tagscloud-ul");
  private list = div("");
  private foot = div("");
  /**
   * Raised by each load; an answer whose number no longer matches is dropped.
   */
  private latestRequest = 0;
  private viewer?: PhotoViewer;

  constructor(private options: ReviewListOptions) {
    document.querySelector(options.el)?.append(this.cloud, this.list, this.foot);
    this.dllInstance.addStartListener(DatalazyPlugin(this.list, { size: "200x200" }));
    this.load(1, "");
  }

  private async load(pageNum: number, tag: string) {
    const { itemId, groupId, sellerId, isShowTagsCloud } = this.options;
    const request = ++this.latestRequest;
    if (pageNum === 1) fill(this.list);
    fill(this.foot, div("notice", "加载中…"));
    const summary = await fetchReviews({ pageSize, pageNum, itemId, groupId, sellerId, tag }).catch(
      () => undefined,
    );
    // If a tag is tapped while request 2 is on its way, the tag's load becomes request 3, and the
    // late answer to 2 must not add its entries to the new list.
    if (request !== this.latestRequest) return;
    if (!summary)
      return fill(
        this.foot,
        retryNotice("评价加载失败", () => this.load(pageNum, tag)),
      );

    // The cloud is drawn once, because drawing it again would reset which button is pressed.
    if (isShowTagsCloud && !this.cloud.firstChild) this.drawTags(summary);
    const rateList = summary.rateList ?? [];
    this.list.append(
      ...rateList.map((review) => reviewEntry(review, review.pics && this.photos(review.pics))),
    );
    this.dllInstance.addElements(this.list);

    // With 23 reviews, page 2 has more to come (20 < 23) and page 3 has not (30 < 23 is false). An
    // empty page also ends the list, as does a total that isn't a number.
    const hasMore = rateList.length > 0 && pageNum * pageSize < Number(summary.totalCount);
    const end = div("notice", hasMore ? "加载中…" : "没有更多评价了");
    fill(this.foot, end);
    // The foot line of a replaced list may still fire, so the number is checked again here.
    const loadNext = () => request === this.latestRequest && this.load(pageNum + 1, tag);
    if (hasMore) this.dllInstance.addCallback(end, loadNext);
  }

  private drawTags(summary: ReviewSummary) {
    const filters = [{ tag: "", label: "全部", className: "" }, ...tagsOf(summary)].map(
      ({ tag, label, className }) => {
        const onclick = () => {
          for (const other of filters) other.setAttribute("aria-pressed", String(other === filter));
          this.load(1, tag);
        };
        const filter: HTMLElement = button(
          { class: className, "aria-pressed": String(!tag), onclick },
          label,
        );
        return filter;
      },
    );
    fill(this.cloud, ...filters);
  }

  private photos(urls: string[]) {
    const enlarge = (index: number) => {
      const { ImageViewer } = pageApp();
      // One viewer is made at the first tap and reused. While the app has no ImageViewer, a tap
      // does nothing and the next one tries again.
      this.viewer ??= ImageViewer && new ImageViewer();
      this.viewer?.open(urls, index);
    };
    return div(
      "photos",
      ...urls.map((url, index) => button({ onclick: () => enlarge(index) }, lazyImage(url, "买家晒图"))),
    );
  }
}
