/*
 * Arranges a page's card groups and card footers in one of three ways; the two-column flow wins if
 * the feed is asked for too. The flow splits the cards by summed height and, once mounted, hands
 * the footers its right column's element. The feed layout turns the cards into flat records and
 * writes them into a footer group, which has to happen before the footers become elements.
 */
import { Fragment, h, useLayoutEffect, useRef, useState, View } from "../../../platform/components";
import { globalScope } from "../../../shared/runtime";
import { type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { type Group, show } from "./blocks";
import type { CardSettings } from "./render-settings";

declare global {
  interface Window {
    /** For card modules: the columns have the standard width. */
    __isLMGUI2021?: boolean;
  }
}

interface Props extends CardSettings {
  cards: Group[];
  footers: Group[];
}

// In design units
const columnWidth = 358;
const defaultCardHeight = 282;
/** A card leaves its own column when the other one is shorter by its height, less this. */
const tolerance = 120;

const wrappingRow = {
  position: "relative",
  display: "flex",
  flexDirection: "row",
  alignItems: "flex-start",
  justifyContent: "space-between",
  flexWrap: "wrap",
};
const styles = {
  cardFlow: { ...wrappingRow, paddingLeft: 12, paddingRight: 12, paddingTop: 6 },
  column: { position: "relative", width: columnWidth, height: "auto" },
  hybridFeeds: { ...wrappingRow, paddingTop: 18 },
};

/** The cards below a page's floors: in two columns, mixed into a feed, or one after the other. */
export function CardBlock(props: Props) {
  if (props.useCardFlow) return <CardFlow {...props} />;
  if (props.useHybridFeeds) return <HybridFeeds {...props} />;
  return (
    <Fragment>
      {show(props.cards)}
      {show(props.footers)}
    </Fragment>
  );
}

/** Cards take turns, unless that would leave the columns too uneven. */
function balanceColumns(cards: Group[]) {
  const left = { cards: [] as Group[], height: 0 };
  const right = { cards: [] as Group[], height: 0 };
  cards.forEach((card, index) => {
    // A missing, zero or non-numeric height counts as 282, so that the sums below stay numbers.
    const height = Number(card.rows[0].moduleHeight) || defaultCardHeight;
    const [own, other] = index % 2 ? [right, left] : [left, right];
    // With heights 500, 282 and 282, the first two go left and right. The third would be due on
    // the left, but 500 is more than 282 + 282 - 120 = 444, so it goes right.
    const column = own.height > other.height + height - tolerance ? other : own;
    column.cards.push(card);
    column.height += height;
  });
  return { left: left.cards, right: right.cards };
}

function CardFlow({ cards, footers, cardFlowStyle }: Props) {
  const { containerStyle, rowStyle } = cardFlowStyle ?? {};
  // Set during the render itself, so that it is there before the cards inside are rendered.
  if (!cardFlowStyle || rowStyle?.width === columnWidth) globalScope.__isLMGUI2021 = true;
  const rightColumn = useRef<HTMLElement>(null);
  const [rightContainer, setRightContainer] = useState<HTMLElement>();
  // The element exists only after mounting. Setting it as state renders once more, so the footers
  // get `rightContainer` undefined first and the real column after that.
  useLayoutEffect(() => setRightContainer(rightColumn.current ?? undefined), []);

  const { left, right } = balanceColumns(cards);
  const footerInfo = footers[0]?.rows[0].moduleInfo;
  const column = { className: "card-flow-item", style: { ...styles.column, ...rowStyle } };
  return (
    <View
      id="cardflowview"
      className="card-flow item-container-0"
      style={{ ...styles.cardFlow, ...containerStyle }}
    >
      <View {...column}>
        {show(left)}
        {show(
          footers.map(({ rows, moduleProps }) => ({ rows, moduleProps: { ...moduleProps, rightContainer } })),
        )}
      </View>
      <View {...column} ref={rightColumn} data-spm={footerInfo?.spm || footerInfo?.moduleId}>
        {show(right)}
      </View>
    </View>
  );
}

/** The cards aren't shown here: the feed among the footers gets them. */
function HybridFeeds({ cards, footers, hybridFeedsStyle }: Props) {
  const feed = footers.find(({ rows: [{ moduleType, moduleClass }] }) =>
    [moduleType, moduleClass?.moduleType].includes("HYBRID_FEEDS"),
  );
  if (feed) {
    const embedMods = describeCards(cards);
    // The row and the props both get the same list, and each render replaces it.
    Object.assign(feed.rows[0], { embedMods });
    feed.moduleProps.embedMods = embedMods;
  }
  return (
    <View className="hybrid-feeds" style={{ ...styles.hybridFeeds, ...hybridFeedsStyle?.containerStyle }}>
      {show(footers)}
    </View>
  );
}

function describeCards(cards: Group[]): UnknownRecord[] {
  let unplacedCount = 0;
  return cards.map(({ rows: [row], moduleProps }) => {
    // A position that doesn't parse becomes NaN, and such cards are numbered among themselves from
    // 0: "4", none, "7", none gives 4, 0, 7, 1.
    const position = Number.parseFloat(String(valueAt(row.moduleInfo, "data", "$attr", "position")));
    // Later spreads win, so a field of `moduleInfo` hides one of the same name in the row or the
    // props.
    return {
      ...row,
      ...moduleProps,
      ...row.moduleInfo,
      Module: row.moduleClass,
      moduleProps,
      ModPosition: Number.isNaN(position) ? unplacedCount++ : position,
    };
  });
}
