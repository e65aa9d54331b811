/** What is wrong with a new password, or with its second writing. */
export function passwordFault(password: string, again: string) {
  if (!password) return { password: '密码不能为空！' }
  if (again !== password) return { again: '确认密码不正确！' }
  if (!/^[A-Za-z0-9]{6,11}$/.test(password)) return { password: '密码必须为数字或字母,长度为6~11位！' }
}
