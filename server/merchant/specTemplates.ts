/*
 * Keeps the templates of shops with their labels, and answers the operations that read, add,
 * change and invalidate them. Labels lie inside their template in labelTempVos and carry its id as
 * tempId. Single rows are reached through templateAt and labelAt, which also check that the
 * merchant may touch them, and are then changed in place. Nothing is deleted here: what is given
 * up gets a mark in invalid.
 */
import { type Id, idOf } from '@/core/values'
import { longId, matching, nextId, valid } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse } from '../operation'
import { changesIn, known } from '../rows/known'
import { plainTemplate, plainTemplateLabel, type SpecTemplate, type TemplateLabel } from '../rows/templates'
import type { State } from '../state'
import { type Given, isStray, listIn, ownerIn } from './productRecords'

/** What shops keep to build their products from. */
function templateAt(id: unknown, asked: Asked, { templates }: State): SpecTemplate {
  // A template marked invalid counts as missing, so its labels can't be reached through labelAt
  // any more either.
  const found = templates.find(template => template.id === idOf(id) && !template.invalid) ?? refuse('模板不存在')
  onlyAtCounter(found.companyId, asked)
  return found
}
const labelsOf = ({ templates }: State) => templates.flatMap(({ labelTempVos }) => labelTempVos)
function labelAt(id: unknown, asked: Asked, state: State): TemplateLabel {
  // The label doesn't name its shop, so its tempId leads to templateAt, which checks the owner.
  const { tempId } = labelsOf(state).find(label => label.id === Number(id)) ?? refuse('标签不存在')
  return templateAt(tempId, asked, state).labelTempVos.find(label => label.id === Number(id))!
}

function addLabel(given: Given, { id: tempId, labelTempVos }: SpecTemplate, state: State) {
  // The id is taken over the labels of all templates, because labelAt looks for a label by its id
  // alone. The id and tempId stand after the spread, so they win over what was sent.
  const label = { ...known(plainTemplateLabel, given), id: nextId(labelsOf(state)), tempId }
  if (!label.lblName.trim()) refuse('名称不能为空')
  labelTempVos.push(label)
}
function changeLabel(given: Given, label: TemplateLabel) {
  // The tempId from before is kept, since the assignment may overwrite it and isStray needs both.
  // A stray label is marked invalid but stays in the array of its template.
  const { tempId } = label
  Object.assign(label, changesIn(plainTemplateLabel, given), ownerIn(given, 'tempId'))
  if (isStray(label, { tempId })) label.invalid = 1
}
function addTemplate(given: Given, state: State): Id {
  const template: SpecTemplate = { ...known(plainTemplate, given), id: longId(state.templates.length), invalid: 0, labelTempVos: [] }
  if (!template.tempName.trim()) refuse('名称不能为空')
  // The template must be in the state before its labels are added. Their ids are drawn from the
  // labels found there, so otherwise two new labels of one template would get the same id.
  state.templates.push(template)
  for (const label of listIn(given.labelTempVos)) addLabel(label, template, state)
  return template.id
}
/** With the labels that it names: known ones are changed, others are new. */
function changeTemplate(given: Given, asked: Asked, state: State) {
  const template = templateAt(given.id, asked, state)
  Object.assign(template, changesIn(plainTemplate, given))
  // Labels that the record doesn't name stay as they are. The search covers this template alone,
  // so a row with the id of another template's label is added as a new one.
  for (const row of listIn(given.labelTempVos)) {
    const label = template.labelTempVos.find(({ id }) => id === Number(row.id))
    if (label) changeLabel(row, label)
    else addLabel(row, template, state)
  }
}

export const specTemplateOperations: Operations = {
  'POST app/Temp/selectDetail': {
    shop: 'companyId',
    // The answer is built from copies, so leaving out the tempId doesn't take it from the stored
    // labels.
    answer: (asked, { templates }) =>
      matching(templates, asked, { companyId: 'companyId', specType: 'specType', invalid: 'invalid' })
        // Its labels don't repeat whose they are.
        .map(template => ({ ...template, labelTempVos: valid(template.labelTempVos).map(({ tempId: _, ...label }) => label) })),
  },
  'POST app/Temp/saveDetail': { shop: 'companyId', answer: ({ body }, state) => addTemplate(body as Given, state) },
  'POST app/Temp/updateDetail': { shop: 'companyId', answer: (asked, state) => changeTemplate(asked.body as Given, asked, state) },
  'POST app/Temp/saveBatchDetail': {
    shop: 'companyId',
    answer: ({ body }, state) => listIn(body).forEach(row => addTemplate(row, state)),
  },
  'POST app/Temp/updateDetailBatch': {
    shop: 'companyId',
    answer: (asked, state) => listIn(asked.body).forEach(row => changeTemplate(row, asked, state)),
  },
  'POST app/Temp/updateDetailInvalid': {
    role: 'personal',
    // void drops the value of the assignment, so the operation answers with nothing.
    answer: (asked, state) => void (templateAt(asked.params.id, asked, state).invalid = Number(asked.params.invalid)),
  },

  'POST app/Temp/selectLabel': {
    role: 'personal',
    answer: (asked, state) => valid(templateAt(asked.params.tempId, asked, state).labelTempVos),
  },
  'POST app/Temp/savLabel': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      // The template is looked up before addLabel runs, so a label can't be added to an invalid
      // template or to one that the merchant may not touch.
      addLabel(row, templateAt(row.tempId, asked, state), state)
    },
  },
  'POST app/Temp/updateLabel': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      changeLabel(row, labelAt(row.id, asked, state))
    },
  },
  'POST app/Temp/updateLabelInvalid': {
    role: 'personal',
    answer: (asked, state) => void (labelAt(asked.params.id, asked, state).invalid = Number(asked.params.invalid)),
  },
}
