/** What workspaces answer. The calls of this folder catch nothing: whoever calls knows what to say. */
import * as v from 'valibot';
import type { Checked } from '@/lib/schema';

/** An answer that only says whether the call has succeeded. */
export const reply = v.looseObject({ success: v.optional(v.boolean()) });

export type Reply = Checked<typeof reply>;

/** An answer that brings something. Make its fields optional: a refusal comes without them. */
export const replyWith = <const Fields extends v.ObjectEntries>(fields: Fields) =>
	v.looseObject({ ...reply.entries, ...fields });

/**
 * Whether a call has done what was asked. A user who would rather not enter a second factor leaves an empty answer, and
 * then nothing has happened.
 */
export function wasDone(answer: unknown): boolean {
	if (typeof answer !== 'object' || answer === null) return answer !== false;
	return Object.keys(answer).length > 0 && !isRefusal(answer);
}

const isRefusal = (answer: unknown): boolean =>
	typeof answer === 'object' && answer !== null && 'success' in answer && answer.success === false;

/**
 * For calls whose failure has to be told: rejects also when the workspace answers that it hasn't done it. False when the
 * user has called it off.
 */
export async function carriedOut(call: Promise<unknown>): Promise<boolean> {
	const answer = await call;
	if (isRefusal(answer)) throw { data: answer };
	return wasDone(answer);
}
