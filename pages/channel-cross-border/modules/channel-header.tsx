/*
 * Shows the channel's name and a link to the search, and carries the layout fields of the module.
 */
import { h } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../../channel-marketplace/parts";
import type { ModuleProps } from "../data-types";
import "./channel-header.css";

/** A drawer opens up to the element "headerWrapper". */
export default function ChannelHeader({ data: { title, search } }: ModuleProps<"@orvq/pmod-channel-header">) {
  // The hint is both the visible text and the id given to the tracked link, so a new hint changes
  // the id as well.
  return (
    <header id="headerWrapper" className="channel-header">
      <h1>{title}</h1>
      <TrackedLink
        className="channel-search"
        href={search.link}
        module="search"
        id={search.hint}
        position={1}
      >
        {search.hint}
      </TrackedLink>
    </header>
  );
}
// These are set on the function itself, so they can be read without rendering it.
ChannelHeader.modulePosition = "top";
ChannelHeader.getModuleRows = singleRow;
ChannelHeader.getModuleRowHeight = 104;
