import * as v from 'valibot';
import { check } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import type { HeaderFields } from '@/server/sdk/settings';
import { codeOf, toCallFailure } from '@/store/callFailure';

/** The event that opens the prompt for a code. */
export const TWO_FACTOR = 'TWO_FACTOR';

export interface TwoFactorQuestion {
	/** "totp", "email" or "password"; absent when the workspace named none. */
	readonly method?: string;
	/** The code sent before was wrong. */
	readonly invalid: boolean;
	/** The login that needs the code: a new one can be sent to its user. */
	readonly params?: object;
}

export interface TwoFactorRequest extends TwoFactorQuestion {
	submit(code: string): void;
	cancel(): void;
}

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		[TWO_FACTOR]: [TwoFactorRequest];
	}
}

export interface TwoFactorAnswer {
	readonly twoFactorCode: string;
	readonly twoFactorMethod?: string;
}

/** Asks the user for the second factor. Rejects without a reason when they would rather not. */
export function twoFactor(question: TwoFactorQuestion): Promise<TwoFactorAnswer> {
	return new Promise((resolve, reject) => {
		const request: TwoFactorRequest = {
			...question,
			submit: code => resolve({ twoFactorCode: code, twoFactorMethod: question.method }),
			cancel: () => reject()
		};
		EventEmitter.emit(TWO_FACTOR, request);
	});
}

/** The answer as headers of the repeated request, and of no other one: for a password it is the password's digest. */
export const twoFactorHeaders = ({ twoFactorCode, twoFactorMethod }: TwoFactorAnswer): HeaderFields => ({
	'x-2fa-code': twoFactorCode,
	...(twoFactorMethod && { 'x-2fa-method': twoFactorMethod })
});

/**
 * What a call answers when the user has closed the prompt: nothing was done on the server, and nothing is to be said
 * about it. So look for the value you expect, never just for the lack of a failure.
 */
export type Cancelled = Readonly<Record<string, never>>;

/** Repeats a call that is refused for want of a code, with the user's answer, until the code is right. */
export const withSecondFactor = <Result>(
	call: (answer?: TwoFactorAnswer) => Promise<Result>
): Promise<Result | Cancelled> =>
	untilCodeIsRight(call).catch(failure => {
		if (failure !== undefined) throw failure;
		return {};
	});

/** The same, but rejects without a reason when the user would rather not. A login says whose code it is. */
export async function untilCodeIsRight<Result>(
	call: (answer?: TwoFactorAnswer) => Promise<Result>,
	login?: object,
	answer?: TwoFactorAnswer
): Promise<Result> {
	try {
		return await call(answer);
	} catch (failure) {
		const question = askedFactor(failure);
		if (!question) throw failure;
		const method = question.method ?? (login && 'totp');
		return untilCodeIsRight(call, login, await twoFactor({ ...question, method, params: login }));
	}
}

const factorDetails = v.looseObject({ method: v.optional(v.string()) });

/** The question of a refused call or login, if a code is what it lacks. */
function askedFactor(failure: unknown): TwoFactorQuestion | null {
	const { data, details = data?.details } = toCallFailure(failure);
	// Beside it there may be a class of errors.
	const code = [codeOf(failure), data?.error].find(one => one === 'totp-required' || one === 'totp-invalid');
	if (!code) return null;
	const asked = check(factorDetails, details ?? {}, 'Second factor');
	return { method: asked?.method, invalid: (asked?.error ?? code) === 'totp-invalid' };
}
