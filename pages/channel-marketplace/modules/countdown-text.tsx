import { h, useEffect, useState } from "../../../src/platform/components";
import { onePiece } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./countdown-text.css";

/** The server's clock counts: a visitor's own may be wrong. */
export default function CountdownText({ data, sysInfo }: ModuleProps<"@orvq/pmod-countdown-text">) {
  const { text, endsAt, afterwards } = data.countdown;
  const [ahead] = useState(() => (Number(sysInfo?.serverTime) || Date.now()) - Date.now());
  const secondsLeft = () => Math.max(0, Math.ceil((endsAt - Date.now() - ahead) / 1000));
  const [left, setLeft] = useState(secondsLeft);
  useEffect(() => {
    const timer = setInterval(() => {
      const seconds = secondsLeft();
      setLeft(seconds);
      if (!seconds) clearInterval(timer);
    }, 1000);
    return () => clearInterval(timer);
  }, []);

  if (!left) return <p className="countdown">{afterwards}</p>;
  const days = Math.floor(left / 86400);
  const clock = [Math.floor(left / 3600) % 24, Math.floor(left / 60) % 60, left % 60];
  return (
    <p className="countdown">
      {text}
      {days > 0 && <span>{days}天</span>}
      <time role="timer">
        {clock.map((part, at) => (
          <b key={at}>{String(part).padStart(2, "0")}</b>
        ))}
      </time>
    </p>
  );
}
CountdownText.getModuleRows = onePiece;
CountdownText.getModuleRowHeight = 80;
