/** One parameter of a link, as it stands there: still encoded. Of several the last one counts, and one that is missing is empty. */
export const getUrlParamValue = (link: string, name: string): string =>
  [...link.matchAll(/[?&]+([^=&]+)=([^&]*)/g)].findLast(([, found]) => found === name)?.[2] ?? ''
