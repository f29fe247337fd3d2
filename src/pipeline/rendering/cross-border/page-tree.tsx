/*
 * Builds the element tree of a page from the store: each list of module rows becomes groups, and
 * these become elements placed by device and settings. A desktop page gets a plain sequence
 * without reading any settings. Other pages get the same sequence with a card block, or a layout
 * that separates head and body. The step made here only hands `showTree` a function that builds
 * the tree.
 */
import { type ComponentChildren, type ComponentType, Fragment, h, View } from "../../../platform/components";
import { asString } from "../../../shared/values/objects";
import type { AbilityFunction, Store } from "../../engine/ability-context";
import { showTree } from "../show-tree";
import { BodyContainer, HeadContainer } from "./block-containers";
import { groupsOf, type PageProps, show } from "./blocks";
import { CardBlock } from "./card-block";
import { pageRenderSettings, type RenderSettings, serverRenderSettings } from "./render-settings";

/** What a layout arranges. `below` follows the body's floors: tab bar, cards and footers. */
export interface LayoutProps
  extends Record<"background" | "header" | "headBlock" | "body" | "below", ComponentChildren> {
  settings: RenderSettings;
  colors: { page?: string; head?: string; body: string };
  store: Store;
}

/** The step renders a cross-border page in the layout that its settings ask for. The newer build has the drawer. */
export function createRenderStep(DrawerLayout?: ComponentType<LayoutProps>): AbilityFunction {
  // A plain function, because the ability context arrives as `this`; the arrow function inside
  // keeps hold of it.
  return function renderPage() {
    showTree(this, () => pageTree(this.store, DrawerLayout));
  };
}

function pageTree(store: Store, DrawerLayout?: ComponentType<LayoutProps>) {
  const { isNode, isHydrate, device, deviceLevel } = store.get("env") ?? {};
  const { allUI = [], pageInfo, sysInfo } = store.get("pageData") ?? {};
  const page: PageProps = { isHydrate, device, deviceLevel, allUI, pageInfo, sysInfo };
  const rows = store.get("moduleRows");
  // Each list is grouped by itself, so `floorIndex` starts from 0 again in every block.
  const background = show(groupsOf(rows?.backgroundModList, page, "background", "background"));
  const header = show(groupsOf(rows?.headerModList, page, "header", "header"));
  const headBlock = show(groupsOf(rows?.headBlockModList, page, "headBlock"));
  const body = show(groupsOf(rows?.bodyModList, page, "body"));
  const tabBar = show(groupsOf(rows?.centerTabBarModList, page, "centerTabBar"));
  // Cards and their footers stay groups for now, since `CardBlock` needs their rows and props to
  // sort them into columns or a feed.
  const cards = groupsOf(rows?.cardModList, page, "card");
  const cardFooters = groupsOf(rows?.cardFooterModList, page, "cardFooter");
  const footer = show(groupsOf(rows?.footerModList, page, "footer", "footer"));

  if (device === "pc") {
    // Grouped as on a phone, so that modules keep their elements when one is unfolded.
    return (
      <View id="recyclerview">
        {[background, header, headBlock, body]}
        {[tabBar, show(cards), show(cardFooters), footer]}
      </View>
    );
  }

  const settings = (isNode ? serverRenderSettings : pageRenderSettings)(pageInfo);
  const below = (
    <Fragment>
      <View id="page-tab-bar">{tabBar}</View>
      <CardBlock {...settings} cards={cards} footers={cardFooters} />
      {footer}
    </Fragment>
  );
  const ownColor = pageInfo?.theme?.backgroundColor;
  if (!settings.useMultiRenderBlock) {
    return (
      <View id="recyclerview" style={{ background: ownColor }}>
        {[background, header, headBlock, body]}
        {below}
      </View>
    );
  }

  // The settings' theme goes before the page's. An empty result becomes undefined, so that the
  // `??` defaults below apply: with no body colour in either theme, the body is "#FFF".
  const color = (name: string) => asString(settings.theme[name] || pageInfo?.theme?.[name]) || undefined;
  const colors = {
    page: color("backgroundColor"),
    head: color("headBlockBackgroundColor") ?? ownColor,
    body: color("bodyBlockBackgroundColor") ?? "#FFF",
  };
  // If the settings ask for a drawer but no `DrawerLayout` was passed in, the page falls back to
  // the block layout.
  const Layout = (settings.useDrawerMode && DrawerLayout) || BlockLayout;
  return <Layout {...{ background, header, headBlock, body, below, settings, colors, store }} />;
}

/**
 * The header goes into the body container here, above the floors, and not into the head as in the
 * drawer layout.
 */
function BlockLayout({ background, header, headBlock, body, below, settings, colors }: LayoutProps) {
  return (
    <View id="recyclerview" style={{ background: colors.page }}>
      {background}
      <HeadContainer color={colors.head}>{headBlock}</HeadContainer>
      <BodyContainer color={colors.body} showIndicator={settings.showIndicator}>
        {header}
        {body}
        {below}
      </BodyContainer>
    </View>
  );
}
