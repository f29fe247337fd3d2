import { type AppearEvent, useLayoutEffect, useState, type VNode } from "../../../platform/components";
import { fireWindowEvent } from "../../../platform/window-events";
import { createHideRegistry, type HideOptions } from "./hide-registry";
import { type FloorTitleProps, readTitle, type TitleContent } from "./title-content";

/** What a look gets to draw: the content, and the id and handlers for its bar. */
export interface Title extends TitleContent {
  id: string;
  appearHandlers: Record<"onAppear" | "onDisappear", (event: AppearEvent) => void>;
}

/**
 * Makes the heading above a module out of a look. All headings hide with their module, announce a module's own
 * title to the page, and say when they are in view. Each has a hide registry of its own, which listens from now on.
 */
export function createFloorTitle<Props extends FloorTitleProps>(
  look: (title: Title, props: Props) => VNode | null,
  hideOptions?: HideOptions,
) {
  const registerTitle = createHideRegistry(hideOptions);

  return function FloorTitle(props: Props) {
    const { moduleId, data } = props;
    const content = readTitle(props);
    const { elevatorid } = content;
    const [isHidden, setHidden] = useState(false);

    useLayoutEffect(() => {
      if (data?.isPlatformBuildIn) {
        return registerTitle(String(elevatorid).replace(/-floorTitle$/, ""), () => setHidden(true));
      }
      const detail = { moduleId, titleData: data };
      fireWindowEvent("customTitleCreated", detail);
      return () => fireWindowEvent("customTitleRemoved", detail);
    }, []);

    if (isHidden) return null;
    const appearHandlers = {
      onAppear: ({ detail }: AppearEvent) => fireWindowEvent("floor-title-appear", { elevatorid, ...detail }),
      onDisappear: ({ detail }: AppearEvent) =>
        fireWindowEvent("floor-title-disappear", { elevatorid, ...detail }),
    };
    return look({ ...content, id: `pcom-floor-title-${elevatorid}`, appearHandlers }, props);
  };
}
