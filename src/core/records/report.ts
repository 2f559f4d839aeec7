/** A report as the server lists it to the member who sent it. */
export interface MyReport {
  typeLabel: string;
  target: string;
  content: string;
  reason: string;
  ts: number;
  /** "done" once it was handled. */
  status: string;
  /** What followed; "ignore" when nothing had to. */
  act: string;
}

export interface Report extends MyReport {
  id: string;
  type: string;
  targetId: string;
  /** The reported account. */
  targetUid: string;
  /** The author of the reported content. */
  uid: string;
  detail: string;
  byName: string;
  byUid: string;
  doneTs?: number;
  /** Requests for a verification mark are kept as reports too. */
  vType?: string;
  vSub?: string;
}
