/*
 * Shows one notice at a time and moves on to the next at a fixed interval. The index in the state
 * picks both the notice and its logged position.
 */
import { h, useEffect, useRef, useState } from "../../../src/platform/components";
import { startAutoplay } from "../../../src/shared/autoplay";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./notice.css";

const rotationIntervalMs = 4000;

export default function NoticeLine({ data: { items } }: ModuleProps<"@orvq/pmod-notice">) {
  const line = useRef<HTMLDivElement>(null);
  const [index, setIndex] = useState(0);
  useEffect(() => {
    // A single notice has nothing to rotate to, and without notices there is no element to
    // observe.
    if (!line.current || items.length < 2) return;
    const showNext = () => setIndex((current) => (current + 1) % items.length);
    // As the effect's cleanup, `stop` ends the old rotation when the items change or the module
    // goes away.
    return startAutoplay(line.current, rotationIntervalMs, showNext).stop;
  }, [items]);
  const notice = items[index];
  if (!notice) return null;
  return (
    <div ref={line}>
      <TrackedLink
        className="notice"
        href={notice.link}
        module="notice"
        id={notice.text}
        position={index + 1}
      >
        <b>公告</b>
        {/* A new key makes a new element, which plays the animation again. */}
        <span key={index}>{notice.text}</span>
      </TrackedLink>
    </div>
  );
}
NoticeLine.getModuleRows = singleRow;
NoticeLine.getModuleRowHeight = 88;
