/*
 * Makes report records from outside values through two tables, the longer one built on the
 * shorter. A value that is not a record gives null. What this device keeps goes through
 * fillStored, the member's own list through fill.
 */
import { isRecord } from '../base/read';
import type { MyReport, Report } from '../records';
import {
  type FieldReaders,
  fill,
  fillStored,
  nameField,
  textField,
  timeField,
} from './read-fields';

const MY_REPORT: FieldReaders<MyReport> = {
  typeLabel: textField,
  target: textField,
  content: textField,
  reason: textField,
  ts: timeField,
  status: textField,
  act: textField,
};

const REPORT: FieldReaders<Report> = {
  ...MY_REPORT,
  id: textField,
  type: textField,
  targetId: textField,
  targetUid: textField,
  uid: textField,
  detail: textField,
  byName: nameField,
  byUid: textField,
  doneTs: timeField,
  vType: textField,
  vSub: textField,
};

export function readMyReport(value: unknown): MyReport | null {
  return isRecord(value) ? fill(blankMyReport(), value, MY_REPORT) : null;
}

/** A report that this device keeps. */
export function readReport(value: unknown): Report | null {
  if (!isRecord(value)) return null;
  // The required strings start empty. The fields doneTs, vType and vSub get no blank, because they
  // are optional and absence means not known.
  const report: Report = {
    ...blankMyReport(),
    id: '',
    type: '',
    targetId: '',
    targetUid: '',
    uid: '',
    detail: '',
    byName: '',
    byUid: '',
  };
  return fillStored(report, value, REPORT);
}

/**
 * Each call makes a new object, so no two reports start from the same one.
 */
function blankMyReport(): MyReport {
  return { typeLabel: '', target: '', content: '', reason: '', ts: 0, status: '', act: '' };
}
