/*
 * Shows the slogan over its background image, with the texts and the download address taken from
 * the section's data. The descriptions and the tip leave no empty paragraph when they are missing,
 * whereas the button is drawn regardless. A click on it is recorded with its position.
 */
import { h } from "../../../platform/components";
import { asRecord } from "../../../shared/values/objects";
import { readTexts, type SectionProps } from "../page-data";
import { recordClick } from "../tracking";
import { imageUrl } from "../urls";

export function Slogan({ data }: SectionProps) {
  const { desc1, desc2, download, tip } = readTexts(asRecord(data).data, "desc1", "desc2", "download", "tip");
  return (
    <div className="chmz-mod-official-slogan" data-spm="slogan">
      <img className="background" src={imageUrl("slogan-background")} alt="" />
      <h1>
        <img src={imageUrl("slogan")} alt="让协作自然发生" />
      </h1>
      {desc1 && <p className="slogan-desc">{desc1}</p>}
      {desc2 && <p className="slogan-desc">{desc2}</p>}
      <a
        className="button"
        href={download}
        data-spm="download"
        onClick={() => recordClick("download", "pos=slogan")}
      >
        立即下载
      </a>
      {tip && <p className="slogan-tip">{tip}</p>}
    </div>
  );
}
