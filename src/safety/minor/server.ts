import { API } from '../../core/api';
import { type Fields, record, text } from '../../core/base/read';
import { exchange, isForeign, succeeded } from '../../core/server/http';
import { ApiError } from '../../core/server/request';

const REFUSED = 400;

/** Somebody may be waiting in a dialog. */
const PATIENCE = 25_000;

/**
 * One request about the account's protection. It fails with the server's own words when that refuses,
 * whatever the status, and without any when nobody answered. What a gateway or the sign-in page of a
 * public network sends instead is no answer.
 */
export async function ask(path: string, body?: Fields): Promise<Fields> {
  const { error, ...fields } = await send(path, body).catch(() => {
    throw new Error();
  });
  if (error) throw new ApiError(text(error), REFUSED, fields);
  return fields;
}

async function send(path: string, body?: Fields): Promise<Fields> {
  const base = API.base.replace(/\/+$/, '');
  if (!API.isRemote() || !base) throw new Error();
  const request = new Request(`${base}/api/minor/${path}`, {
    method: body ? 'POST' : 'GET',
    cache: 'no-store',
    headers: {
      'Content-Type': 'application/json',
      ...(API.token && { Authorization: `Bearer ${API.token}` }),
    },
    body: body ? JSON.stringify(body) : null,
  });
  const { status, data } = await exchange(request, PATIENCE);
  const fields = record(data);
  if (data === null || isForeign(data) || !(succeeded(status) || fields.error)) throw new Error();
  return fields;
}
