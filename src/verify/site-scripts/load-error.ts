export const loadErrorMessage = (src: string, props: unknown) =>
  `function:loadJS. msg:${src}load error。props：${JSON.stringify(props)}`;
