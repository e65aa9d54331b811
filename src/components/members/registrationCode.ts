import { drawCode } from '@/components/sharing/codePicture'

/** Draws the code by which customers become members of a shop, and answers its picture. The shop keeps it once its settings are saved. */
export const createRegistrationCode = (companyId: number) => drawCode(`mutag=20&id=${companyId}`, '生成二维码失败！')
