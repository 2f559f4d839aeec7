import { API } from '../../core/api';
import { OFFICIAL_WECHAT, PAY_ALIPAY, PAY_WECHAT } from '../../core/base/settings';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import { guarded } from '../../safety/minor/gate';
import { openDialog } from '../../shell/frame/dialog';
import { openSheet } from '../../shell/frame/sheet';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';

type Method = 'alipay' | 'wechat';

const WAYS: Readonly<
  Record<Method, { label: string; title: string; code: string; caption: string; tip: string }>
> = {
  alipay: {
    label: '支付宝 · 推荐',
    title: '支付宝支持岚汐',
    code: PAY_ALIPAY,
    caption: '支付宝 · 推荐优先使用',
    tip: '推荐优先使用支付宝，扫码金额自行填写；付款请备注“岚汐及芷歌二创项目自愿支持”。',
  },
  wechat: {
    label: '微信支付',
    title: '微信支持岚汐',
    code: PAY_WECHAT,
    caption: '微信支付',
    tip: '微信平台风控较严格，推荐优先使用支付宝；扫码后请备注“岚汐及芷歌二创项目自愿支持”。',
  },
};

export function openSupportChooser(): void {
  openSheet({
    title: '选择支持方式',
    items: (['alipay', 'wechat'] as const).map((method) => ({
      label: WAYS[method].label,
      icon: 'coffee',
      onClick: () => openSupportQr(method),
    })),
  });
}

/** Paying unlocks nothing, and the dialog says so before it shows the code. */
function openSupportQr(method: Method): void {
  // The protection of minors may have begun while the choice was open.
  if (guarded('pay')) return;
  const { title, code, caption, tip } = WAYS[method];
  openDialog({
    title,
    className: 'wf-pay',
    html: html`
      <div class="wf-pay-rules">
        <p>支持全凭自愿，不影响聊天、发帖、等级、认证和其他任何功能。</p>
        <p>岚汐与芷歌二创企划共用这笔钱，只花在服务器、带宽、素材、接口和活动上。</p>
        <p><b>付款请备注：岚汐及芷歌二创项目自愿支持</b></p>
        <p>未成年人须先得到监护人的明确同意；未满 14 周岁请不要自行付款。付错了，请联系官方微信 ${OFFICIAL_WECHAT}。</p>
      </div>
      <figure class="wf-pay-code"><img src="${code}" alt="${title}的收款码" width="200" height="200"><figcaption>${caption}</figcaption></figure>
      <p class="hint">${tip}</p>`,
    okText: '我已完成支付',
    cancelText: '取消捐助',
    onOk: () => thank(method),
  });
}

function thank(method: Method): void {
  if (API.isRemote()) {
    void API.thanks(0);
  } else {
    Store.get().support.push({ ts: Date.now(), method });
    Store.save();
  }
  render();
  toast('感谢你的支持');
}
