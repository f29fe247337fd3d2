/*
 * Lets the visitor leave for the site in another language. One state holds whether the list is
 * open, another which language is marked as current. Choosing a language marks it and then loads
 * its page; coming back resets the mark to this page's own language.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { whenBack } from "../../../shared/departure";
import { Icon } from "../blocks/icon";
import { siteUrl } from "../urls";

const languages = [
  { code: "en_US", label: "English", path: "/en" },
  { code: "zh_CN", label: "中文", path: "/zh-cn" },
  { code: "zh_HK", label: "繁体中文", path: "/zh" },
  // The site has no Japanese version.
  { code: "ja_JP", label: "日本語", path: "/en" },
];

/**
 * The language of this page itself, and so the mark to start from and to return to.
 */
const pageLanguage = "zh_CN";
const currentColors = { background: "#F6F6F6", color: "#000" };
const otherColors = { background: "#FFF", color: "#666" };

export function LanguageSwitcher() {
  const [isOpen, setOpen] = useState(false);
  const [current, setCurrent] = useState(pageLanguage);
  // Back from the other language, the browser may show this page as it was left.
  useLayoutEffect(() => whenBack(() => setCurrent(pageLanguage)), []);

  // Works with `code` and not with `path`, because two languages share the path `/en` and would
  // otherwise both count as current.
  function choose(code: string, path: string) {
    // This is why the mark must be reset on return: with "en_US" still current, a second tap on
    // English would end here and load nothing.
    if (code === current) return;
    // Set before the navigation, so the tapped language can show as chosen while the next page
    // loads.
    setCurrent(code);
    location.href = siteUrl(path);
  }

  return (
    <div className="chmz-mod-lang">
      <Icon name="globe" />
      <button type="button" className="lang-selected" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        中文
        <span className="mod-lang-icon" style={{ transform: `rotate(${isOpen ? 180 : 0}deg)` }}>
          <Icon name="arrowDown" />
        </span>
      </button>
      {isOpen && (
        <div className="lang-list">
          {languages.map(({ code, label, path }) => (
            <button
              type="button"
              style={code === current ? currentColors : otherColors}
              onClick={() => choose(code, path)}
            >
              {code === current && <i>·</i>}
              {label}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
