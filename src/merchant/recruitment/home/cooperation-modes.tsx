/*
 * Shows the cooperation modes as a slider with one card per entry of the area's data. cardKeys is
 * both the list of texts read from each entry and the source of ModeCard's prop type, so a text
 * added there reaches the card with its type.
 */
import { h } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { asRecord } from "../../../shared/values/objects";
import { readEntries, readTexts, type Texts } from "../../module-data";
import { Photo, Section, type SectionProps, slideIntervalMs } from "./section";

const cardKeys = ["url", "text1", "text2", "text3", "text4", "text5", "text6", "href", "text7_h5"] as const;

export function CooperationModes({ data }: SectionProps) {
  const headings = readTexts(data, "title", "subTitle");
  return (
    <Section className="recruit-modes" backdrop="backdrop-tinted" {...headings}>
      <Slider label={headings.title} intervalMs={slideIntervalMs}>
        {readEntries(asRecord(data).data, ...cardKeys).map((card, index) => (
          <ModeCard key={index} {...card} />
        ))}
      </Slider>
    </Section>
  );
}

/**
 * A blank text5 also drops text6, which is nested in its paragraph. A blank href becomes
 * undefined, so the anchor has no href attribute and is not a link, where an empty one would point
 * to the current page.
 */
function ModeCard(card: Texts<(typeof cardKeys)[number]>) {
  return (
    <div className="recruit-mode">
      <div className="recruit-mode-offer">
        <Photo url={card.url} size={[188, 201]} />
        <div>
          <h3>{card.text1}</h3>
          <p>{card.text2}</p>
          <strong>{card.text3}</strong>
          <strong>{card.text4}</strong>
        </div>
      </div>
      <div className="recruit-mode-band">
        {card.text5 && (
          <p>
            {card.text5}
            <small>{card.text6}</small>
          </p>
        )}
        <a href={card.href || undefined}>{card.text7_h5}</a>
      </div>
    </div>
  );
}
