/*
 * Builds the footer from two sources. The contact mailbox, the legal lines and the filing come
 * from the shared settings, while the title and the links at the bottom come from the section's
 * data.
 */
import { h } from "../../../platform/components";
import { chimeoLegal } from "../../../shared/settings/content-pages";
import { asRecord, asString } from "../../../shared/values/objects";
import { withSeparators } from "../blocks/common";
import { Icon } from "../blocks/icon";
import { LanguageSwitcher } from "../navigation/language-switcher";
import { readList, type SectionProps } from "../page-data";

export function Footer({ data }: SectionProps) {
  // The texts lie one level down, in the `data` member of the component's own entry.
  const { title, list } = asRecord(asRecord(data).data);
  // The links are built ahead of the markup, since `withSeparators` takes them as a list.
  const links = readList(list, "link", "value").map(({ link, value }) => <a href={link}>{value}</a>);
  return (
    <div className="chmz-mod-footer" data-spm="footer">
      <LanguageSwitcher />
      <div className="footer-contact">
        <h2>市场商务合作</h2>
        <p>{chimeoLegal.mailbox}</p>
      </div>
      {chimeoLegal.lines.map((line) => (
        <p>{line}</p>
      ))}
      <p>
        <Icon name="certified" />
        {chimeoLegal.securityFiling}
        <Icon name="emblem" />
      </p>
      <div className="footer-program">
        <p>{asString(title)}</p>
        <p>{withSeparators(links, () => "|")}</p>
      </div>
    </div>
  );
}
