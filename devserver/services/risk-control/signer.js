// The risk service's request signer, in its simplest form.
window.etSign = (url) => {
  let sum = 0;
  for (const character of url) sum = (sum * 31 + character.codePointAt(0)) | 0;
  return `et${(sum >>> 0).toString(16)}`;
};
window.etReady?.();
