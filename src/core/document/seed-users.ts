import { idMap } from '../base/id-map';
import type { User } from '../records';

export function seedUsers(): Record<string, User> {
  return idMap<User>({
    u_demo1: {
      name: '听澜',
      avatar: 5,
      photo: '',
      code: '102384',
      note: '调音，偏爱轻轻收住的尾音',
      v: true,
      xp: 940,
      streak: 6,
    },
    u_demo2: {
      name: '半夏',
      avatar: 2,
      photo: '',
      code: '103921',
      note: '画画，灯光和发簪专业户',
      xp: 520,
      streak: 2,
    },
    u_demo3: {
      name: '青杉',
      avatar: 1,
      photo: '',
      code: '105560',
      note: '模型绑定，和裙摆物理斗争中',
      xp: 260,
      streak: 3,
    },
    u_demo4: {
      name: '晚舟',
      avatar: 3,
      photo: '',
      code: '110277',
      note: '混音，耳机比枕头贵',
      xp: 150,
    },
    u_demo5: {
      name: '小满',
      avatar: 6,
      photo: '',
      code: '112048',
      note: '翻调新手，正在啃第三首',
      xp: 90,
    },
    u_demo6: {
      name: '雪饼',
      avatar: 4,
      photo: '',
      code: '114713',
      note: '剪 PV，下雪天一定在外面拍',
      xp: 40,
    },
    official: {
      name: '岚汐官方团队',
      avatar: 0,
      photo: '',
      code: '100001',
      note: '官方',
      official: true,
      v: true,
      xp: 1500,
      streak: 0,
    },
  });
}
