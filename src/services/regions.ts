interface Region<Entry> {
  cityCode: string
  children?: Entry[]
}

/** The regions that a code like "440000-440300" names, from the top level down as far as they are known. */
export function getSelCodeListByCurPCACode<Entry extends Region<Entry>>(code: string, tree: Entry[]): Entry[] {
  const found: Entry[] = []
  let level: Entry[] | undefined = tree
  for (const part of code.split('-')) {
    const region: Entry | undefined = level?.find(({ cityCode }) => cityCode === part)
    if (!region) break
    found.push(region)
    level = region.children
  }
  return found
}
