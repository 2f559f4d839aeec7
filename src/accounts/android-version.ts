/** "Android 14", as far as the browser tells. */
export function androidVersionText(agent: string = navigator.userAgent): string {
  const version = /android\s*([\d.]+)/i.exec(agent)?.[1];
  return version ? `Android ${version}` : 'Android 设备';
}
