import { h, render, useLayoutEffect, useRef } from "../../../src/platform/components";
import { useKeptState } from "../../../src/platform/kept-state";
import { element } from "../../../src/shared/markup";
import { singleRow } from "../../channel-marketplace/parts";
import type { ModuleProps } from "../data-types";
import { TabPage } from "./tab-page";
import "./channel-tabs.css";

export default function ChannelTabs({ data: { tabs } }: ModuleProps<"@orvq/pmod-channel-tabs">) {
  const list = useRef<HTMLDivElement>(null);
  const [selectedTitle, setSelected] = useKeptState<string>("channelTab", "");
  const tab = tabs.find(({ title }) => title === selectedTitle) ?? tabs[0];

  // A tab's page stands behind the bar's block, which sticks to the top; the style sheet hides what follows it.
  useLayoutEffect(() => {
    if (!tab?.url) return;
    const view = element("div", { id: "page-center-tab-view", role: "tabpanel", "aria-label": tab.title });
    blockOf(list.current)?.after(view);
    render(<TabPage url={tab.url} />, view);
    return () => {
      render(null, view);
      view.remove();
    };
  }, [tab?.url]);

  function select(title: string) {
    if (title !== tab?.title) scrollBackTo(blockOf(list.current));
    setSelected(title);
  }

  return (
    <div className="channel-tabs" role="tablist" ref={list}>
      {tabs.map(({ title }) => (
        <button
          key={title}
          type="button"
          role="tab"
          aria-selected={title === tab?.title}
          onClick={() => select(title)}
        >
          {title}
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
