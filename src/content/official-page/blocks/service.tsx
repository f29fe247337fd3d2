/*
 * Shows service consultants as cards in a scrolling row. The list is turned into cards first, and
 * their number decides whether the section appears at all.
 */
import { h } from "../../../platform/components";
import { asArray } from "../../../shared/values/objects";
import { readTags, readTexts, type Texts } from "../page-data";
import { CommonTitle, Picture, Scroller, Tags } from "./common";
import { Icon } from "./icon";

type ServiceProps = Texts<"title" | "desc" | "keyType"> & { serviceList: unknown };

export function Service({ title, desc, serviceList, keyType = "" }: ServiceProps) {
  const cards = asArray(serviceList).map(serviceCard);
  // Tested on the finished cards, before the title is drawn, so that an empty list doesn't leave a
  // heading above an empty row.
  if (cards.length === 0) return null;
  return (
    <div className="chmz-mod-service" data-spm={`service-${keyType}`}>
      <CommonTitle title={title} desc={desc} />
      <Scroller>{cards}</Scroller>
    </div>
  );
}

/**
 * Takes an unchecked item and reads name and avatar from it; the tags are read separately by
 * `readTags`. The certification line and the button text are the same on every card.
 */
function serviceCard(item: unknown) {
  const { avatar, name } = readTexts(item, "avatar", "name");
  return (
    <div className="card service-card">
      <Picture src={avatar} />
      <h3>{name}</h3>
      <p className="certified">
        <Icon name="certified" />
        Chimeo官方认证
      </p>
      <Tags tags={readTags(item)} />
      <button type="button" className="button button-plain">
        免费咨询
      </button>
    </div>
  );
}
