import { h, useLayoutEffect, useState, View, type ViewProps } from "../../../platform/components";
import { globalScope } from "../../../shared/runtime";
import { Picture } from "../../components/picture";

declare global {
  interface WindowEventMap {
    /** A bar that is fixed to the bottom says how much room it needs; a number is in design units. */
    resetFixBottomHeight: CustomEvent<{ height?: number | string } | null>;
  }
}

const designWidth = 750;
/** A server knows no screen, and leaves the height to the page. */
const pageHeight = globalScope.screen && Math.floor(screen.height / (screen.width / designWidth));

export const isPC = globalScope.__detectedDevice === "pc";

/** On a phone it fills the screen and the list scrolls inside it; on a PC the window scrolls. */
export function PageContainer({ style, ...props }: ViewProps) {
  const [paddingBottom, setPaddingBottom] = useState<number | string | undefined>(undefined);

  useLayoutEffect(() => {
    const makeRoom = ({ detail }: WindowEventMap["resetFixBottomHeight"]) => {
      if (detail?.height) setPaddingBottom(detail.height);
    };
    window.addEventListener("resetFixBottomHeight", makeRoom);
    return () => window.removeEventListener("resetFixBottomHeight", makeRoom);
  }, []);

  const layout = {
    display: "flex",
    flexDirection: "column",
    ...(!isPC && { position: "absolute", top: 0, right: 0, bottom: 0, left: 0 }),
    overflow: "hidden",
    minHeight: "100vh",
    boxSizing: "border-box",
  };
  return <View {...props} style={[layout, style, { paddingBottom }]} />;
}

export function PageBackground({ url }: { url?: string }) {
  if (!url) return null;
  const style = { position: "absolute", top: 0, left: 0, width: designWidth, height: pageHeight };
  return <Picture style={style} source={{ uri: url }} alt="" />;
}
