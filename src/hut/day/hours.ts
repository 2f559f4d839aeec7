/** What the hour does to the hut: its light, its greeting. Each row holds from its hour on. */
type Hours<T> = readonly (readonly [from: number, value: T])[];

export type Scene = 'dawn' | 'morning' | 'day' | 'dusk' | 'night' | 'late';

const SCENES: Hours<Scene> = [
  [0, 'late'],
  [5, 'dawn'],
  [8, 'morning'],
  [11, 'day'],
  [16, 'dusk'],
  [19, 'night'],
  [23, 'late'],
];

export const SCENE_LABELS: Readonly<Record<Scene, string>> = {
  dawn: '清晨',
  morning: '上午',
  day: '白天',
  dusk: '黄昏',
  night: '夜晚',
  late: '深夜',
};

const GREETINGS: Hours<string> = [
  [0, '这么晚还没睡吗'],
  [5, '早上好'],
  [8, '上午好'],
  [11, '中午好'],
  [14, '下午好'],
  [18, '晚上好'],
  [22, '夜深了'],
];

export function sceneOf(hour: number): Scene {
  return at(SCENES, hour);
}

export function greetingOf(hour: number): string {
  return at(GREETINGS, hour);
}

/** Her bedtime note hangs from 20:00 until 2:00. */
export function isBedtime(hour: number): boolean {
  return hour >= 20 || hour < 2;
}

function at<T>(hours: Hours<T>, hour: number): T {
  let [, value] = hours[0] as readonly [number, T];
  for (const [from, later] of hours) if (hour >= from) value = later;
  return value;
}
