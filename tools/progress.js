/** Says now and then how far the browser tests have come: minutes of silence look like a hang. */
const STEPS = 10;

/** @returns {import('@playwright/test/reporter').Reporter} */
export default function progress() {
  let all = 0;
  let done = 0;
  const stepsAfter = (/** @type {number} */ count) => Math.floor((count * STEPS) / all);
  return {
    onBegin(_config, suite) {
      all = suite.allTests().length;
    },
    onTestEnd(test, { status, retry }) {
      // What has failed comes a second time.
      if (retry > 0) return;
      done++;
      if (status !== test.expectedStatus) say(`✗ ${test.titlePath().slice(2).join(' › ')}`);
      if (stepsAfter(done) > stepsAfter(done - 1)) say(`${done} of ${all} browser tests`);
    },
  };
}

/** @param {string} line */
function say(line) {
  process.stderr.write(`  ${line}\n`);
}
