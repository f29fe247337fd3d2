import { h, useEffect, useState } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./notice.css";

const rotationIntervalMs = 4000;

export default function NoticeLine({ data: { items } }: ModuleProps<"@orvq/pmod-notice">) {
  const [index, setIndex] = useState(0);
  useEffect(() => {
    if (items.length < 2) return;
    const timer = setInterval(() => setIndex((current) => (current + 1) % items.length), rotationIntervalMs);
    return () => clearInterval(timer);
  }, [items]);
  const notice = items[index];
  if (!notice) return null;
  return (
    <TrackedLink className="notice" href={notice.link} module="notice" id={notice.text} position={index + 1}>
      <b>公告</b>
      {/* A new key makes a new element, which plays the animation again. */}
      <span key={index}>{notice.text}</span>
    </TrackedLink>
  );
}
NoticeLine.getModuleRows = singleRow;
NoticeLine.getModuleRowHeight = 88;
