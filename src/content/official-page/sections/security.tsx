/*
 * Shows the security section from the built-in copy alone. The component takes no props, so the
 * data that `Root` passes is ignored.
 */
import { h } from "../../../platform/components";
import { Picture } from "../blocks/common";
import { securityCopy } from "../copy/built-in-copy";

export function Security() {
  const { title1, title2, img, desc1, desc2 } = securityCopy();
  return (
    <div className="chmz-mod-security" data-spm="security">
      <h2>
        <span>{title1}</span>
        <span>{title2}</span>
      </h2>
      <Picture src={img} />
      <p>{desc1}</p>
      <p>{desc2}</p>
    </div>
  );
}
