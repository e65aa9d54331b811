import { findLast } from '@/core/lists'

/** The editor calls two functions that Chrome has only had since 93 and 97. */
export function bringEditorNeeds() {
  const needs: [object, string, unknown][] = [
    [Object, 'hasOwn', (record: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(record, name)],
    [
      Array.prototype,
      'findLast',
      function (this: unknown[], isMeant: (row: unknown) => unknown) {
        return findLast(this, isMeant)
      },
    ],
  ]
  for (const [owner, name, value] of needs) if (!(name in owner)) Object.defineProperty(owner, name, { value })
}
