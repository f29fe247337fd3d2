// What several of the channel's PC modules use.
import { h } from "../../../platform/components";

/** None of these modules is split: its one row has all its data. */
export const singleRow = (data: object) => [data];

/** Without gaps, such as editors leave. */
export const arrayOf = <Item,>(items: Item[] | undefined) =>
  Array.isArray(items) ? items.filter(Boolean) : [];

/** Sizes are pixels on every page, whatever it makes of plain numbers. */
export const sizePx = (width: number, height: number) => ({ width: `${width}px`, height: `${height}px` });

const maxCodePoint = 0x10ffff;

/** The icon font's character for the number of a character reference: "58880" or "xe600". */
export function iconCharacter(reference: unknown) {
  const [, decimal, hex = ""] = /^(?:(\d+)|x([\da-f]+));?$/i.exec(String(reference)) ?? [];
  const codePoint = decimal ? Number(decimal) : Number.parseInt(hex, 16);
  return codePoint <= maxCodePoint ? String.fromCodePoint(codePoint) : "";
}

type MouseEventOn = { currentTarget: Element };

export const addHover = ({ currentTarget }: MouseEventOn) => currentTarget.classList.add("hover");
export const removeHover = ({ currentTarget }: MouseEventOn) => currentTarget.classList.remove("hover");

interface DotsProps {
  count: number;
  current: number;
  onSelect(index: number): void;
}

export function Dots({ count, current, onSelect }: DotsProps) {
  return (
    <div className="dots">
      {Array.from({ length: count }, (_, index) => (
        <button
          key={index}
          type="button"
          className={index === current ? "dot current" : "dot"}
          aria-label={`第${index + 1}页`}
          aria-current={index === current}
          onClick={() => onSelect(index)}
        />
      ))}
    </div>
  );
}
