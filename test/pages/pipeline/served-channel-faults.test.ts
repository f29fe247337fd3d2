// The same promise as in `channel-faults.test.ts`, for the other channels, and for pages that come with their first
// screen.
import { channelContent } from "../../../devserver/fixtures/cross-border.ts";
import { urlOf } from "../../../pages/channel-cross-border/channel.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { crossBorderFallbackHost } from "../../../src/shared/settings/channel-pages.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import {
  allFloors,
  type Case,
  campaignUrl,
  componentLibrary,
  down,
  firstFloors,
  gateway,
  hanging,
  headScript,
  late,
  namesOf,
  nonsense,
  type Outcome,
  once,
  openFailingChannels,
  styleSheets,
  without,
} from "./failing-channels.ts";

const { testCases } = openFailingChannels();

const importChannelUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

/** A title is an element of its own there. */
const firstImportFloors = [
  "pmod-import-banner",
  "pmod-category-links",
  "pmod-coupon-strip",
  "floor-title",
  "pmod-goods-pairs",
];
/**
 * Below the first screen each module is preceded by a title: the flatMap turns three names into
 * six entries, so the whole page has the five floors above plus these six, eleven in all.
 */
const importFloors = [
  ...firstImportFloors,
  ...["pmod-brand-wall", "pmod-goods-list", "pmod-goods-pairs"].flatMap((name) => ["floor-title", name]),
];

// The cross-border page shares engine, loader and most of its shell. These are the cases in which it differs.
const { home, discover } = channelContent;
const homeFloors = namesOf(home.screens.flat());
/**
 * Content without any screen gives an empty list here instead of handing undefined to `namesOf`.
 */
const firstHomeFloors = namesOf(home.screens[0] ?? []);
/**
 * Cases ask for the page with `?zvh_ssr=off` unless they pass a query of their own. An empty
 * string counts as one, since a default value stands in for undefined alone: the case with the
 * hanging plugin thereby gets the bare URL.
 */
const onHome = (
  name: string,
  failures: Case["failures"],
  outcome: Outcome,
  query = "?zvh_ssr=off",
): Case => ({
  name: `cross-border: ${name}`,
  url: urlOf(home) + query,
  failures,
  outcome,
});

/**
 * An outcome is either the list of floors that must be there in spite of the failure, or "notice"
 * where the page can't do without what failed. One case may combine several failures: the gateway
 * alone may hang and all floors still come, but with the fallback host down as well there is no
 * data left, and a notice is due.
 */
const crossBorderCases = [
  onHome("the CDN late", { [assetsHost]: late }, homeFloors),
  onHome("the CDN hanging", { [assetsHost]: hanging }, "notice"),
  onHome("the head script down", { [headScript]: down }, "notice"),
  onHome("the solution nonsense", { "psolution-lmg-solution": nonsense }, "notice"),
  onHome("the module container down", { "pcom-lmg-module-group": down }, "notice"),
  onHome("the tabs hanging", { "pmod-channel-tabs": hanging }, without("pmod-channel-tabs", homeFloors)),
  onHome("a plugin hanging, as served", { "ability-perflog": hanging }, homeFloors, ""),
  onHome("the gateway hanging", { [gateway]: hanging }, homeFloors),
  onHome("both sources of data down", { [gateway]: down, [crossBorderFallbackHost]: down }, "notice"),
  onHome(
    "style sheets and the bottom bar hanging",
    { [styleSheets]: hanging, "lmg-website-tabbar": hanging },
    homeFloors,
  ),
  onHome(
    "rendered into the data, the component library late",
    { [componentLibrary]: { lateMs: 8000 } },
    homeFloors,
    "?zvh_ssr=data",
  ),
  {
    name: "cross-border: the second screen's data before the step that says where its modules lie",
    url: `${urlOf(discover)}?zvh_ssr=off`,
    failures: { "ability-module-loader": { lateMs: 4000 } },
    outcome: namesOf(discover.screens.flat()),
  },
];

// As they are served, with their first screen: whatever fails, that stays.
const servedPages = [
  { page: "the campaign", url: campaignUrl, first: firstFloors, all: allFloors },
  { page: "cross-border", url: urlOf(home), first: firstHomeFloors, all: homeFloors },
  { page: "the import channel", url: importChannelUrl, first: firstImportFloors, all: importFloors },
];
/**
 * Each page goes through the same seven failures, which makes 21 cases. `first` is expected where
 * the code for the rest doesn't come at all, `all` where the failure passes, as with a late CDN or
 * a script lost once, or where it touches data or pictures alone.
 */
const servedCases = servedPages.flatMap(({ page, url, first, all }) => {
  const asServed = (name: string, failures: Case["failures"], outcome: Outcome): Case => ({
    name: `${page} as served, ${name}`,
    failures,
    outcome,
    url,
  });
  return [
    asServed("the CDN late", { [`//${assetsHost}`]: late }, all),
    asServed("the CDN hanging", { [assetsHost]: hanging }, first),
    asServed("the CDN down", { [assetsHost]: down }, first),
    asServed("the head script lost once", { [headScript]: once(nonsense) }, all),
    asServed("all modules down", { "pmod-": down }, first),
    asServed("the gateway hanging", { [gateway]: hanging }, all),
    asServed("images hanging", { [imageHost]: hanging }, all),
  ];
});

testCases([...crossBorderCases, ...servedCases]);
