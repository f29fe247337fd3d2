import { isObject } from "../../shared/values/objects";

/** An array reads as its items joined by commas. */
const listText = (attrs: unknown) => String(attrs ?? "");

/** Plain values stand bare in markup. Any other would end the attribute or the tag, and so is quoted. */
const attributeValue = (text: string) =>
  /^[^\s"'`<>&]+$/.test(text) ? text : `"${text.replace(/["'<>&]/g, (sign) => `&#${sign.charCodeAt(0)};`)}"`;

/** `XGvlqTracker`: marks an element with its name in the tracking plan, and with the attributes to record of it. */
export function createElementTagger() {
  let nameAttribute = "tc-el-name";
  let listAttribute = "tc-el-attr";

  /** The marks as markup. */
  function genAttachStr(name: unknown, attrs?: unknown) {
    const list = listText(attrs);
    return `${nameAttribute}=${attributeValue(String(name))}${list && ` ${listAttribute}=${attributeValue(list)}`}`;
  }

  function setAttachStrOnNode(name: unknown, attrs: unknown, element?: Element) {
    const list = listText(attrs);
    element?.setAttribute?.(nameAttribute, String(name));
    if (list) element?.setAttribute?.(listAttribute, list);
  }

  function attachTest(name: unknown, attrs?: unknown, element?: Element) {
    if (!element) return genAttachStr(name, attrs);
    setAttachStrOnNode(name, attrs, element);
    return "";
  }

  return {
    genAttachStr,
    setAttachStrOnNode,
    attachTest,
    getPatternSpecName: () => nameAttribute,
    setPatternSpecName(name: string) {
      nameAttribute = name;
    },
    getPatternSpecAttr: () => listAttribute,
    setPatternSpecAttr(name: string) {
      listAttribute = name;
    },
    /** Adds `attachTest` to a template engine's table of commands. */
    mergeCommand(commands: unknown) {
      if (!isObject(commands)) throw new Error("commands must be object type");
      commands.attachTest = (_scope: unknown, options?: { params?: Parameters<typeof attachTest> }) => {
        if (!options?.params?.length) throw new Error("parameter missing for attachTest()");
        return attachTest(...options.params);
      };
      return commands;
    },
  };
}
