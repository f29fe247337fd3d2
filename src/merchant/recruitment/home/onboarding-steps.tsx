/*
 * Shows the onboarding steps as a slider of pages, four steps to a page. The steps come as one
 * flat list, data_mo, and the page headings as another, subTitle. They are matched by page number
 * alone, so the first four steps belong to the first heading.
 */
import { h } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { asRecord } from "../../../shared/values/objects";
import { readEntries, readTexts, type Texts } from "../../module-data";
import { image } from "../site";
import { Photo, Section, type SectionProps, slideIntervalMs } from "./section";

const stepsPerPage = 4;

export function OnboardingSteps({ data }: SectionProps) {
  const { title, hrefText, href } = readTexts(data, "title", "hrefText", "href");
  const { data_mo, subTitle } = asRecord(data);
  const headings = readEntries(subTitle, "title");
  const steps = readEntries(data_mo, "img1", "img2", "title", "subTitle");
  // Rounding up keeps a short last page: the eight built-in steps give 2 pages, nine would give 3
  // with one step on the last, and an empty list gives no pages.
  const pages = Array.from({ length: Math.ceil(steps.length / stepsPerPage) }, (_, page) =>
    steps.slice(page * stepsPerPage, (page + 1) * stepsPerPage),
  );
  // A page beyond the end of the headings goes without an h3. The link is put on the first page
  // alone.
  return (
    <Section className="recruit-steps" backdrop="backdrop-white" title={title}>
      <Slider label={title} intervalMs={slideIntervalMs}>
        {pages.map((pageSteps, page) => (
          <div key={page} className="recruit-steps-page">
            {headings[page]?.title && <h3>{headings[page].title}</h3>}
            <ol>
              {pageSteps.map((step, index) => (
                <StepCard key={index} {...step} />
              ))}
            </ol>
            {page === 0 && hrefText && (
              <a href={href || undefined}>
                {hrefText}
                <img src={image("arrow")} alt="" />
              </a>
            )}
          </div>
        ))}
      </Slider>
    </Section>
  );
}

/**
 * subTitle holds its lines joined by ##, so a##b gives two paragraphs. Without the mark the whole
 * text is one.
 */
function StepCard({ img1, img2, title, subTitle }: Texts<"img1" | "img2" | "title" | "subTitle">) {
  return (
    <li>
      <Photo url={img1} size={[168.3, 111.3]} />
      <Photo url={img2} size={[63, 67]} className="recruit-step-badge" />
      <strong>{title}</strong>
      {subTitle.split("##").map((line, index) => (
        <p key={index}>{line}</p>
      ))}
    </li>
  );
}
