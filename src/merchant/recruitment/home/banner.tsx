/*
 * Renders the banner slider and, below it, the introduction with its key figures, both from one
 * area of the home's data. HomeBanner gives the first slide to the intro texts and bullets and
 * adds one slide per h5SwiperList entry. The layouts have fixed numbers of bullets and figures, so
 * they loop over places and look up the entry for each, which may be absent.
 */
import { Fragment, h, View } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { isSafeUrl } from "../../../shared/urls/safe-url";
import { asRecord } from "../../../shared/values/objects";
import { background } from "../../background";
import { readEntries, readTexts, type Texts } from "../../module-data";
import { image } from "../site";
import { getLang } from "./helpers";
import { Photo, Section, type SectionProps } from "./section";

const intervalMs = 6000;
/**
 * Once there is a title at all, four rows are drawn: with two titles the last two rows show just
 * the icon, and a fifth title is not shown.
 */
const bulletPlaces = [0, 1, 2, 3];
const figurePlaces = [0, 1, 2];

export function HomeBanner({ data }: SectionProps) {
  const { title } = readTexts(data, "title");
  const { h5_subList, h5SwiperList } = asRecord(data);
  return (
    <Fragment>
      <Slider className="recruit-banner" label={title} intervalMs={intervalMs}>
        <IntroSlide title={title} bullets={readEntries(h5_subList, "title")} />
        {readEntries(h5SwiperList, "url", "link").map((slide, index) => (
          <PictureSlide key={index} {...slide} />
        ))}
      </Slider>
      <Introduction data={data} />
    </Fragment>
  );
}

function IntroSlide({ title, bullets }: { title: string; bullets: Texts<"title">[] }) {
  return (
    <View className="recruit-intro" style={background(image("intro"))}>
      <img className="recruit-intro-logo" src={image("logo-white")} alt="Lumeria Global" />
      {title && <h1>{title}</h1>}
      <hr />
      {bullets.length > 0 && (
        <ul>
          {bulletPlaces.map((place) => (
            <li key={place}>
              <img src={image("bullet")} alt="" />
              {bullets[place]?.title}
            </li>
          ))}
        </ul>
      )}
    </View>
  );
}

function PictureSlide({ url, link }: Texts<"url" | "link">) {
  const photo = <Photo url={url} size={[750, 1249]} />;
  // Without a link, or with one that isSafeUrl rejects, the slide is the bare photo. Photo has an
  // empty alt, so the anchor below needs an aria-label to have a name.
  if (!link || !isSafeUrl(link)) return photo;
  return (
    <a
      href={link}
      target="_blank"
      rel="noopener"
      aria-label={getLang() === "zh" ? "查看活动" : "See the campaign"}
    >
      {photo}
    </a>
  );
}

function Introduction({ data }: SectionProps) {
  const { sec_title_1, sec_subtitle, sec_title_2 } = readTexts(
    data,
    "sec_title_1",
    "sec_subtitle",
    "sec_title_2",
  );
  const figures = readEntries(asRecord(data).data, "leftText", "number", "rightText", "title");
  // Without sec_title_2 a gap is put above the subtitle and the divider is dropped, though the
  // empty paragraph stays.
  return (
    <Section className="recruit-introduction" backdrop="backdrop-white" title={sec_title_1}>
      {!sec_title_2 && <div className="recruit-gap" />}
      <p className="recruit-subtitle">{sec_subtitle}</p>
      <p className="recruit-second-title">{sec_title_2}</p>
      {sec_title_2 && <img className="recruit-divider" src={image("divider")} alt="" />}
      <div className="recruit-figures">
        {figurePlaces.map((place) => (
          <KeyFigure key={place} {...figures[place]} />
        ))}
      </div>
    </Section>
  );
}

/**
 * The props are partial because spreading a missing figures[place] passes none; the frame then
 * stays, with empty texts. A full entry such as 超, 1, 亿 reads as 超1亿 above its title.
 */
function KeyFigure(figure: Partial<Texts<"leftText" | "number" | "rightText" | "title">>) {
  return (
    <div className="recruit-figure">
      <div>
        {figure.leftText}
        <b>{figure.number}</b>
        {figure.rightText}
      </div>
      <p>{figure.title}</p>
    </div>
  );
}
