import { TabPageFloors } from "../../../src/pipeline/entries/cross-border/render-step";
import { Fragment, h, useLayoutEffect, useState, View } from "../../../src/platform/components";
import { tabContent } from "./tab-content";

/** The page inside a tab. Further screens follow as its end comes near. */
export function TabPage({ url }: { url: string }) {
  const content = tabContent(url);
  const [, setVersion] = useState(0);
  useLayoutEffect(() => content.open(() => setVersion((version) => version + 1)), []);

  const { status, page, rows } = content;
  return (
    <Fragment>
      {rows && <TabPageFloors moduleRows={rows} resultValue={page} />}
      <View
        key={status}
        className="tab-status"
        role="status"
        onPreAppear={status === "partial" ? content.load : undefined}
      >
        {status === "failed" && (
          <button type="button" onClick={content.load}>
            加载失败，点击重试
          </button>
        )}
        {status === "loading" && "加载中…"}
        {status === "complete" && "没有更多了"}
      </View>
    </Fragment>
  );
}
