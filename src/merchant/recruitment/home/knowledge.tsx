/*
 * Shows the knowledge topics: two single pictures, then a slider with one picture per blist entry.
 * They all go through Feature, and picClickH5 is called while rendering to make the click handler
 * for topic 1, 2 or 3.
 */
import { h, View } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { asRecord } from "../../../shared/values/objects";
import { readEntries, readTexts } from "../../module-data";
import { picClickH5 } from "./helpers";
import { Photo, Section, type SectionProps, slideIntervalMs } from "./section";

export function KnowledgeSection({ data }: SectionProps) {
  const texts = readTexts(
    data,
    "sixTitle",
    "sixSubTitle",
    "img1_h5",
    "oneText",
    "img2_h5",
    "twoText",
    "threeText",
  );
  // The slides of the third topic differ just in their picture: the two built-in entries, growth
  // and academy, share the caption 商家成长 and the topic number 3.
  return (
    <Section
      className="recruit-knowledge"
      backdrop="backdrop-white"
      title={texts.sixTitle}
      subTitle={texts.sixSubTitle}
    >
      <Feature url={texts.img1_h5} caption={texts.oneText} onClick={picClickH5(1)} />
      <Feature url={texts.img2_h5} caption={texts.twoText} onClick={picClickH5(2)} />
      <div className="recruit-knowledge-box">
        <Slider label={texts.threeText} intervalMs={slideIntervalMs}>
          {readEntries(asRecord(data).blist, "url1").map(({ url1 }, index) => (
            <Feature key={index} url={url1} caption={texts.threeText} onClick={picClickH5(3)} />
          ))}
        </Slider>
      </div>
    </Section>
  );
}

/**
 * The caption has to carry the meaning, because Photo leaves the picture's alt empty.
 */
function Feature({ url, caption, onClick }: { url: string; caption: string; onClick(): void }) {
  return (
    <View className="recruit-feature" onClick={onClick}>
      <Photo url={url} size={[657, 216]} />
      <p>{caption}</p>
    </View>
  );
}
