import { h, render, useLayoutEffect, useRef } from "../../../src/platform/components";
import { useKeptChoice } from "../../../src/platform/kept-choice";
import { element } from "../../../src/shared/markup";
import { singleRow } from "../../channel-marketplace/parts";
import type { ModuleProps, Tab } from "../data-types";
import { TabPage } from "./tab-page";
import "./channel-tabs.css";

const keyOf = ({ title, url = "" }: Tab) => `${title} ${url}`;

export default function ChannelTabs({ data: { tabs } }: ModuleProps<"@orvq/pmod-channel-tabs">) {
  const list = useRef<HTMLDivElement>(null);
  const [chosen, choose] = useKeptChoice("channelTab", tabs.map(keyOf));
  // Fresh data may have come without the tab.
  const tab = tabs.find((each) => keyOf(each) === chosen) ?? tabs[0];

  // A tab's page stands behind the bar's block, which sticks to the top; the style sheet hides what follows it.
  useLayoutEffect(() => {
    if (!tab?.url) return;
    const view = element("div", { id: "page-center-tab-view", role: "tabpanel", "aria-label": tab.title });
    blockOf(list.current)?.after(view);
    render(<TabPage url={tab.url} />, view);
    document.body.classList.add("with-tab-page");
    return () => {
      document.body.classList.remove("with-tab-page");
      render(null, view);
      view.remove();
    };
  }, [tab?.url]);

  function select(next: Tab) {
    if (next !== tab) scrollBackTo(blockOf(list.current));
    choose(keyOf(next));
  }

  return (
    <div className="channel-tabs" role="tablist" ref={list}>
      {tabs.map((each) => (
        <button
          key={keyOf(each)}
          type="button"
          role="tab"
          aria-selected={each === tab}
          onClick={() => select(each)}
        >
          {each.title}
        </button>
      ))}
    </div>
  );
}
ChannelTabs.modulePosition = "centerTabBar";
ChannelTabs.getModuleRows = singleRow;
ChannelTabs.getModuleRowHeight = 88;

/** A PC's page has no block around the module. */
const blockOf = (list: Element | null) => list?.closest("#page-tab-bar") ?? list?.parentElement;

/** While the bar sticks, the next tab would open as far down as this one was read. */
function scrollBackTo(block: Element | null | undefined) {
  const top = block?.previousElementSibling?.getBoundingClientRect().bottom ?? 0;
  if (top < 0) scrollBy(0, top);
}
