/*
 * Shows a card with the number of reviews, some tags and sample reviews, and opens the full list
 * in a cover when the visitor taps. The summary is the `rate` document if the page has one, or
 * else the answer to a request for a single review; both end in `draw`. The modules of the full
 * list are requested only on a tap, and the cover made from them is kept for later taps.
 */
import type { App } from "../app/app";
import {
  button,
  chevron,
  div,
  element,
  fill,
  hideLoading,
  onceOnline,
  onTap,
  reportLoadFailure,
  requireModules,
  showLoading,
  track,
} from "../kit";
import type { ReviewSummary } from "../model/documents";
import type { Id } from "../model/sku-types";
import type PhotoViewer from "../widgets/photo-viewer";
import type SlidingCover from "../widgets/sliding-cover";
import { loadImagesLazily, startDeferred } from "./content-module";
import type ReviewList from "./covers/review-list";
import { fetchReviews, reviewEntry, tagsOf } from "./review-markup";

/**
 * The order must match the parameters of `create`: cover, list, photo viewer.
 */
const listModules = [
  "mui/cover/sliding-menu/index",
  "mui/review-m/instance/detail",
  "detail-m/widgets/photoSwipe/index",
];

export default function reviews(target: HTMLElement, _config: object, app: App) {
  app.product.onLoad(["item", "seller", "rate"], ({ itemId, groupId = "" }, { userId: sellerId }, rate) => {
    // Set up on the target, because the button and the tags don't exist until `draw` has run.
    onTap(target, ".mui-tagscloud-more, .mui-tagscloud-ul", listOpener(app, { itemId, groupId, sellerId }));
    startDeferred(target, app, () => {
      if (rate) {
        draw(target, rate);
        return track("skip.rate.init", "bat");
      }
      // A failure hands `load` to `onceOnline`, and a further failure does so again, so the
      // attempts go on until one succeeds.
      const load = () =>
        fetchReviews({ pageSize: 1, pageNum: 1, itemId, sellerId }).then(
          (summary) => summary && draw(target, summary),
          (failure) => {
            console.log(failure);
            track("gatx.review.fail", "gatx.review.init", { type: "error" });
            onceOnline(load);
          },
        );
      load();
      track("gatx.review.init", "bat");
    });
  });
}

function draw(target: HTMLElement, summary: ReviewSummary) {
  const { totalCount, fuzzyRateCount, rateList } = summary;
  // Written as a negation so that a missing or non-numeric count, which becomes NaN, also ends
  // here, as 0 does.
  if (!(Number(totalCount) > 0)) return;
  const heading = element("h2", {}, `商品评价 (${fuzzyRateCount || totalCount})`);
  const more = button({ class: "more mui-tagscloud-more" }, "查看全部", chevron());
  const tags = tagsOf(summary).map(({ label, className }) => element("li", { class: className }, label));
  const cloud = element("ul", { class: "mui-tagscloud-ul" }, ...tags);
  fill(
    target,
    div(
      "card",
      div("card-head", heading, more),
      cloud,
      ...(rateList ?? []).map((review) => reviewEntry(review)),
    ),
  );
  loadImagesLazily(target, { size: "80x80" });
}

function listOpener(app: App, ids: Partial<Record<"itemId" | "groupId" | "sellerId", Id>>) {
  // Shared by all taps of one listener; it stays undefined until the modules have first arrived.
  let open: (() => void) | undefined;

  function create(Cover: typeof SlidingCover, List: typeof ReviewList, Viewer: typeof PhotoViewer) {
    const cover = new Cover({
      headerContent: "评价",
      bodyContent: "",
      hideHeaderInApp: false,
      disableRoute: false,
      useScrollView: true,
    });
    // Must be set before the list is created, as the list is given its place by this id.
    cover.$el.id = "s-review-wrapper";
    app.ImageViewer = Viewer;
    const { dllInstance } = new List({ ...ids, el: "#s-review-wrapper .body", isShowTagsCloud: true });
    cover.on("hide", () => dllInstance.pause());
    return () => {
      cover.show();
      dllInstance.resume();
    };
  }

  function onLoaded(...modules: Parameters<typeof create>) {
    hideLoading();
    // `create` runs once even if several taps were waiting for the modules, so there is a single
    // cover and a single list.
    open ??= create(...modules);
    open();
  }

  return () => {
    showLoading();
    requireModules(listModules, onLoaded, reportLoadFailure);
  };
}
