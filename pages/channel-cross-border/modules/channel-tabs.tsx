import { h, render, useLayoutEffect, useRef, useState } from "../../../src/platform/components";
import { element } from "../../../src/shared/markup";
import { singleRow } from "../../channel-marketplace/parts";
import type { ModuleProps } from "../data-types";
import { TabPage } from "./tab-page";
import "./channel-tabs.css";

export default function ChannelTabs({ data: { tabs } }: ModuleProps<"@orvq/pmod-channel-tabs">) {
  const list = useRef<HTMLDivElement>(null);
  const [selected, setSelected] = useState(0);
  const tab = tabs[selected];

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

  function select(index: number) {
    if (index !== selected) scrollBackTo(blockOf(list.current));
    setSelected(index);
  }

  return (
    <div className="channel-tabs" role="tablist" ref={list}>
      {tabs.map(({ title }, index) => (
        <button
          key={title}
          type="button"
          role="tab"
          aria-selected={index === selected}
          onClick={() => select(index)}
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
