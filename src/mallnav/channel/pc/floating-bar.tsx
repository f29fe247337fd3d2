// Floor anchors and service buttons beside the page. Its place and look are the channel's style sheet's.
import { h, useLayoutEffect, useRef, useState } from "../../../platform/components";
import { customerCareHost } from "../../../shared/settings/channel-modules";
import { addHover, arrayOf, iconCharacter, removeHover, singleRow } from "./parts";

export interface FloatingBarData {
  /** `anchor` is the id of the floor's element. */
  floors?: { anchor?: string; icon?: string; text?: string }[];
  /** `suggest` is the URL of the feedback page. */
  config?: { suggest?: string }[];
}

/**
 * The part of the dialog used here: wait until it has rendered, then open it by an event.
 */
interface CareDialog {
  onRendered(callback: () => void): void;
  ui: { emit(event: "openDialog"): void };
}

declare global {
  interface Window {
    /** The customer-care dialog's script calls it once it has loaded. */
    orvqcareDialogAsyncInit?(Dialog: new (options: object) => CareDialog): void;
    sidebar?: { addPanel(title: string, url: string, customizeUrl: string): void };
  }
  interface External {
    addFavorite?(url: string, title: string): void;
  }
}

/**
 * The edge belongs to the zone: at 10 pixels the bar is hidden, at 11 it shows.
 */
const topZonePx = 10;
const isAtTop = () => window.pageYOffset <= topZonePx;

export default function FloatingBar({ data = {} }: { data?: FloatingBarData }) {
  // Passing the function itself reads the scroll position at the first render, so a page that
  // opens already scrolled has its bar at once.
  const [isHidden, setHidden] = useState(isAtTop);
  // A ref, because nothing rendered depends on the dialog and its arrival needn't cause a render.
  const careDialog = useRef<CareDialog | undefined>(undefined);

  // The empty list makes this run once for each mount: one scroll listener, taken off again on
  // unmount, and one request for the dialog's script.
  useLayoutEffect(() => {
    const onScroll = () => setHidden(isAtTop());
    window.addEventListener("scroll", onScroll, { passive: true });
    loadCareDialog((dialog) => {
      careDialog.current = dialog;
    });
    return () => window.removeEventListener("scroll", onScroll);
  }, []);

  // Until the dialog has been handed over, a click does nothing.
  const openCareDialog = () => careDialog.current?.ui.emit("openDialog");
  return (
    <div className="mosaiko-hk-top-pc" data-mod-name="mui/mosaiko-hk-top-pc/index-pc" data-config="{}">
      <div className="lmr-hk-wrap">
        <nav className={isHidden ? "lmr-hk-top hide" : "lmr-hk-top"} aria-label="楼层与服务">
          <ul className="floor-list">
            {arrayOf(data.floors).map(({ anchor, icon, text }, position) => (
              <BarItem
                key={position}
                isFirst={position === 0}
                icon={iconCharacter(icon)}
                text={text}
                link={{ className: "floor", href: `#${anchor}`, target: "_self" }}
              />
            ))}
          </ul>
          <ul className="func-list">
            <BarItem icon={"\uE601"} text="返回顶部" link={action("to-top", () => window.scrollTo(0, 0))} />
            <BarItem
              icon={"\uE600"}
              text="意见反馈"
              link={{ className: "suggest", href: data.config?.[0]?.suggest }}
            />
            <BarItem icon={"\uE602"} text="收藏本页" link={action("add-fav", addToFavorites)} />
            <BarItem icon={"\uE60A"} text="在线咨询" link={action("service j_service", openCareDialog)} />
          </ul>
        </nav>
      </div>
    </div>
  );
}
FloatingBar.getModuleRows = singleRow;

/** A link that does something instead of leading somewhere. */
const action = (className: string, act: () => void) => ({
  className,
  href: "#",
  onClick(event: Event) {
    // Otherwise the browser would follow the `#`, jump to the top of the page and change the
    // address.
    event.preventDefault();
    act();
  },
});

interface BarItemProps {
  icon: string;
  text?: string;
  /**
   * Spread onto the `a` element, so what is given here becomes its attributes and handlers.
   */
  link: { className: string; href?: string; target?: string; onClick?(event: Event): void };
  isFirst?: boolean;
}

function BarItem({ icon, text, link, isFirst }: BarItemProps) {
  return (
    // biome-ignore lint/a11y/useKeyWithMouseEvents: the link inside has the focus
    <li className={isFirst ? "item first" : "item"} onMouseEnter={addHover} onMouseOut={removeHover}>
      <a {...link}>
        <i className="icon" aria-hidden="true">
          {icon}
        </i>
        <span className="text">{text}</span>
      </a>
    </li>
  );
}

/** Each call throws in a browser that lacks it. */
function addToFavorites() {
  // The `!` merely quiets the type checker. A missing method throws here, and the catch goes on to
  // the next way.
  try {
    window.external.addFavorite!(location.href, document.title);
  } catch {
    try {
      // The order of arguments is the reverse of `addFavorite`: title first, then URL.
      window.sidebar!.addPanel(document.title, location.href, "");
    } catch {
      // Reached when both ways have thrown; the visitor is told to press Ctrl+D instead.
      alert("抱歉，您所使用的浏览器无法完成此操作。\n\n加入收藏失败，请使用Ctrl+D进行添加");
    }
  }
}

/**
 * The steps follow one another: the script loads and calls the function on `window`, which builds
 * the dialog; once that has rendered, `onReady` gets it.
 */
function loadCareDialog(onReady: (dialog: CareDialog) => void) {
  // This must be set before the script is requested, since the script looks for it when it has
  // loaded.
  window.orvqcareDialogAsyncInit = (Dialog) => {
    const botUrl = `//${customerCareHost}/intl/index.htm`;
    const dialog = new Dialog({ from: "hk-lumeria", "z-index": 9999999, botUrl });
    // Handing the dialog over just now keeps the button from sending `openDialog` to one that
    // hasn't rendered.
    dialog.onRendered(() => onReady(dialog));
  };
  // On a page without this loader nothing is requested here.
  window.rozadere?.getScript(`//${customerCareHost}/dialog.js`);
}
