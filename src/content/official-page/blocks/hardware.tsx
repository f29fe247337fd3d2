/*
 * Shows a hardware section: title, optional picture and a row of offers. The offers come in as
 * unchecked data and pass through `asArray`, `readTexts` and `readTags` before anything is drawn.
 */
import { h } from "../../../platform/components";
import { asArray } from "../../../shared/values/objects";
import { readTags, readTexts, type Texts } from "../page-data";
import { CommonTitle, Picture, RightLine, Tags } from "./common";

type HardwareProps = Texts<"title" | "desc" | "image" | "keyType"> & { offers: unknown };

/**
 * The default for `keyType` keeps the word "undefined" out of the position code in `data-spm`.
 */
export const Hardware = ({ title, desc, image, offers, keyType = "" }: HardwareProps) => (
  <div className="chmz-mod-hardware" data-spm={`hardware-${keyType}`}>
    <CommonTitle title={title} desc={desc} />
    {image && <Picture className="hardware-image" src={image} />}
    <div className="offer-list">
      <div className="offer-list-in">
        {asArray(offers).map(offerCard)}
        <RightLine />
      </div>
    </div>
  </div>
);

/**
 * The whole card is one link, so picture, name and tags lead to the same `url`. Other members of
 * an offer, such as a price, are not read here.
 */
function offerCard(offer: unknown) {
  const { name, offerImg, url } = readTexts(offer, "name", "offerImg", "url");
  return (
    <a className="offer" href={url}>
      <div className="offer-image">
        <Picture src={offerImg} />
        <div className="offer-modal" />
      </div>
      <h3>{name}</h3>
      <Tags tags={readTags(offer)} />
    </a>
  );
}
