import cover from '../../assets/art/games/cover-mbti.svg';
import { askForTest } from '../../hut/for-test';
import { toast } from '../../shell/frame/toast';
import { go } from '../../shell/page/navigate';
import { addGame } from '../hub/games';

addGame({
  control: 'mbti',
  drawing: 'spark',
  cover,
  title: 'MBTI 人格测试',
  text: '放在芷日计划里 · 结果可展示在主页',
  tag: '已开放',
  open({ close }) {
    const begin = (): void => {
      close();
      window.QNL_SV?.open?.('mbti', { inside: true });
    };
    void askForTest(begin, () => {
      toast('先给芷歌起个称呼，再来做 MBTI');
      close();
      go('zhiri');
    });
  },
});
