/*
 * Counts down to `endsAt` and then shows the closing text. Each tick works out the time left from
 * the clock instead of subtracting one, so late or skipped ticks don't add up.
 */
import { h, useEffect, useState } from "../../../src/platform/components";
import { singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./countdown-text.css";

const secondsPerDay = 86_400;

/** The server's clock counts: a visitor's own may be wrong. A fallback file only knows when it was written. */
export default function CountdownText({
  data,
  sysInfo,
  moduleInfo,
}: ModuleProps<"@orvq/pmod-countdown-text">) {
  const { text, endsAt, afterwards } = data.countdown;
  const serverTime = !moduleInfo?.bottomStatus?.countdown && Number(sysInfo?.serverTime);
  // Taken once, at the first render: a server time of 105000 received at 100000 gives 5000, which
  // ends the countdown five seconds earlier by the visitor's clock. Without a usable server time
  // it is 0.
  const [clockOffsetMs] = useState(() => (serverTime ? serverTime - (sysInfo?.receivedAt ?? Date.now()) : 0));
  const readSecondsLeft = () => Math.max(0, Math.ceil((endsAt - Date.now() - clockOffsetMs) / 1000));
  const [secondsLeft, setSecondsLeft] = useState(readSecondsLeft);
  useEffect(() => {
    const timer = setInterval(() => {
      const seconds = readSecondsLeft();
      setSecondsLeft(seconds);
      if (!seconds) clearInterval(timer);
    }, 1000);
    return () => clearInterval(timer);
  }, []);

  if (!secondsLeft) return <p className="countdown">{afterwards}</p>;
  const days = Math.floor(secondsLeft / secondsPerDay);
  // 90061 seconds are 1 day and 01, 01, 01.
  const clock = [Math.floor(secondsLeft / 3600) % 24, Math.floor(secondsLeft / 60) % 60, secondsLeft % 60];
  return (
    <p className="countdown">
      <span>{text}</span>
      {days > 0 && <span>{days}天</span>}
      <time role="timer">
        {clock.map((part, index) => (
          <b key={index}>{String(part).padStart(2, "0")}</b>
        ))}
      </time>
    </p>
  );
}
CountdownText.getModuleRows = singleRow;
CountdownText.getModuleRowHeight = 80;
