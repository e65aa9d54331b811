/*
 * Tries applicantFault with small changes to one faultless applicant, under different partner
 * types.
 */
import { expect, test } from 'vitest'
import { applicantFault } from './forms'

/**
 * The product text is exactly at its limit: 50 Chinese signs count as 100.
 */
const good = {
  companyname: '巷口小吃',
  leading: '王芳',
  leadingtel: '13800138000',
  companysite: '科技路1号',
  companyProduct: '纸'.repeat(50),
  companyScale: '20人',
}

// '+86 13800138000' has 15 characters against a limit of 13, while the landline 0755-2600123 has
// 12.
test.each([
  ['a whole one', {}, 3, undefined],
  ['+86 and blanks make a number too long', { leadingtel: '+86 13800138000' }, 1, { leadingtel: '手机号码不能超过13位！' }],
  ['a landline counts', { leadingtel: '0755-2600123' }, 1, undefined],
  ['a Chinese sign counts twice', { companyProduct: '纸'.repeat(51) }, 3, { companyProduct: '供应产品不能超过汉字100个字符！' }],
  ['only suppliers say what they supply', { companyProduct: '', companyScale: '' }, 1, undefined],
  ['an agent has a region', { companysite: '' }, 2, { companysite: '地区不能为空！' }],
  ['of two faults the upper field counts', { companyname: ' ', leading: '' }, 2, { companyname: '公司名称不能为空！' }],
] as const)('%s', (_, change, type, fault) => expect(applicantFault({ ...good, ...change }, type)).toEqual(fault))
