import { h, View, type ViewProps } from "../../../platform/components";
import { errorNotice } from "../../../shared/error-notice";

/** Stands in place of a page that can't be shown. `type` says why, for styles and logs. */
export function PageError({ type, ...props }: ViewProps & { type: string }) {
  return <View {...props} data-type={type} dangerouslySetInnerHTML={{ __html: errorNotice }} />;
}

export default PageError;
