/*
 * Shows success stories under headings from the area's data, while the stories themselves come
 * from the gateway. The slider is empty at first and fills when fetchCases calls setCases. After a
 * failure that call doesn't come, so the headings stand alone.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { readTexts } from "../../module-data";
import { PAGES, pageUrl } from "../site";
import { casePhotoUrl, fetchCases, type SuccessCase } from "./fetch-cases";
import { getIsPre, getLang } from "./helpers";
import { Section, type SectionProps, slideIntervalMs } from "./section";

/**
 * Blank texts are dropped, so one text alone gets no stray line break, and two blanks give "", for
 * which Section draws no heading.
 */
const asLines = (...lines: string[]) => lines.filter(Boolean).join("\n");

export function SuccessCases({ data }: SectionProps) {
  const texts = readTexts(data, "title5One", "title5Two", "subTitle5One", "subTitle5Two");
  const title = asLines(texts.title5One, texts.title5Two);
  const subTitle = asLines(texts.subTitle5One, texts.subTitle5Two);
  const [cases, setCases] = useState<SuccessCase[]>([]);
  // The empty dependency list makes this one request per mount, not one per render.
  useLayoutEffect(() => fetchCases(setCases), []);
  return (
    <Section className="recruit-cases" backdrop="backdrop-tinted" title={title} subTitle={subTitle}>
      <Slider label={title} intervalMs={slideIntervalMs}>
        {cases.map((successCase, index) => (
          <CaseSlide key={index} {...successCase} />
        ))}
      </Slider>
    </Section>
  );
}

function CaseSlide({ id, title, shortContent, mainPhoto }: SuccessCase) {
  const language = getLang();
  // The id is joined with &, so pageUrl must return a URL that already has a query. Encoding keeps
  // an & or # in the id from cutting it short.
  const url = `${pageUrl(PAGES.POLICY_DETAIL, language, getIsPre())}&id=${encodeURIComponent(id)}`;
  return (
    <div className="recruit-case">
      <div className="recruit-case-photo">
        <img src={casePhotoUrl(mainPhoto)} alt="" />
        <h3>{title}</h3>
      </div>
      <div className="recruit-case-text">
        <p>{shortContent}</p>
        <a href={url}>{`${language === "zh" ? "查看完整案例" : "Read More"} >`}</a>
      </div>
    </div>
  );
}
