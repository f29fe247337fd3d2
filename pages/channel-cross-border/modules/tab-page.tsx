/*
 * Shows the content of a tab and redraws when that content changes. The content lives outside the
 * component, which registers as its view on mount and is taken off on unmount, so floors already
 * read survive a change of tab.
 */
import { TabPageFloors } from "../../../src/pipeline/entries/cross-border/render-step";
import { Fragment, h, useLayoutEffect, useRef, useState, View } from "../../../src/platform/components";
import { tabContent } from "./tab-content";

/** The page inside a tab. Further screens follow as its end comes near. */
export function TabPage({ url }: { url: string }) {
  const content = tabContent(url);
  // The content is changed in place, which no hook notices; a new number forces the render.
  const [, setVersion] = useState(0);
  const end = useRef<HTMLElement>(null);
  // Runs once the ref is set, so open() gets the real end element, and its return value is the
  // cleanup. The empty list ties the view to its first url: another one needs a new mount.
  useLayoutEffect(
    () => content.open({ end: end.current, onChange: () => setVersion((version) => version + 1) }),
    [],
  );

  const { status, page, rows } = content;
  // While the status is "loading" neither child is there, so the next "partial" mounts a new
  // onPreAppear view.
  return (
    <Fragment>
      {rows && <TabPageFloors moduleRows={rows} resultValue={page} />}
      <View ref={end}>
        {status === "partial" && <View onPreAppear={content.load} />}
        {status === "complete" && (
          <View className="tab-status" role="status">
            没有更多了
          </View>
        )}
      </View>
    </Fragment>
  );
}
