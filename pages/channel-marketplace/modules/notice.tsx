import { h, useEffect, useState } from "../../../src/platform/components";
import { onePiece, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./notice.css";

export default function NoticeLine({ data: { items } }: ModuleProps<"@orvq/pmod-notice">) {
  const [at, setAt] = useState(0);
  useEffect(() => {
    if (items.length < 2) return;
    const timer = setInterval(() => setAt((before) => (before + 1) % items.length), 4000);
    return () => clearInterval(timer);
  }, [items]);
  const notice = items[at]!;
  return (
    <TrackedLink className="notice" href={notice.link} module="notice" id={notice.text} position={at + 1}>
      <b>公告</b>
      <span key={at}>{notice.text}</span>
    </TrackedLink>
  );
}
NoticeLine.getModuleRows = onePiece;
NoticeLine.getModuleRowHeight = 88;
