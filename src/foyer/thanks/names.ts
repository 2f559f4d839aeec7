/** Whom the thanks page names. */
export const THANKS_SUPPORTERS: readonly string[] = [
  '晚潮',
  '纸船',
  '半糖月亮',
  '拾音人',
  '南栀',
  '白露未晞',
  '听雨到三更',
  '小满',
  '檀木梳',
  '远山有灯',
];

export const THANKS_CREW: readonly (readonly [name: string, role: string])[] = [
  ['青芜', '统筹与文案'],
  ['阿澄', '程序'],
  ['鹿鸣', '界面与插画'],
  ['弦外', '作曲与调音'],
  ['木木同学', '建模与动作'],
  ['七月流火', '社区与审核'],
];

export const SPONSORS: readonly string[] = ['汐岸录音室', '三更灯火工作室', '一苇云服务'];
