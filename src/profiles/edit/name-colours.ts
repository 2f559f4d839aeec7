/** With its number and sample; the first one is the colour of all other names. */
export const NAME_COLOURS: readonly (readonly [value: string, label: string, dot: string])[] = [
  ['', '默认', '#B7C2D3'],
  ['#FFE28A', '暖黄', '#FFE28A'],
  ['#9BE7D3', '薄荷', '#9BE7D3'],
  ['#BDD3FF', '雾蓝', '#BDD3FF'],
  ['#D9C6FF', '星紫', '#D9C6FF'],
  ['#FFC2D8', '樱粉', '#FFC2D8'],
  ['#FFB79E', '杏橙', '#FFB79E'],
];
