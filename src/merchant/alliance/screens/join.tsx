/*
 * Holds the two screens about membership: a list of members from the site data, and fixed text on
 * how to join, with a mailbox and a link. Both use the shared `Screen` frame.
 */
import { h, View } from "../../../platform/components";
import { allianceSpm, serviceMarketHost } from "../../../shared/settings/merchant";
import { secureScheme } from "../../../shared/settings/url-parts";
import { background } from "../../background";
import type { AllianceSiteData } from "../site-data";
import { MailboxLine, Screen } from "./screen";

/**
 * The index is the key, since titles from the data may be empty or repeat. With no partners the
 * frame and its title remain.
 */
export function Members({ partner }: Pick<AllianceSiteData, "partner">) {
  return (
    <Screen path="join1" title="加入的成员">
      <ul className="alliance-members">
        {partner.map(({ pic, title, desc }, index) => (
          <li key={index}>
            <View className="alliance-member-picture" style={background(pic)} />
            <div>
              <h2>{title}</h2>
              <p>{desc}</p>
            </div>
          </li>
        ))}
      </ul>
    </Screen>
  );
}

/**
 * Ends in "?" so that the query can follow directly. The two halves are apart because the link
 * shows them on two lines, while its `href` joins them.
 */
const joinPage = `${secureScheme}//${serviceMarketHost}/wow/service-market/act/isv?`;
const joinQuery = `spm=${allianceSpm}&zvh_biz=lmr`;

export function Joining() {
  return (
    <Screen path="join2" title="加入我们">
      <MailboxLine />
      <p className="alliance-line">
        <b>加入链接：</b>
        <a href={joinPage + joinQuery} target="_blank" rel="noopener">
          {joinPage}
          <br />
          {joinQuery}
        </a>
      </p>
      <p className="alliance-line">我们希望倾听您的意见和建议</p>
    </Screen>
  );
}
