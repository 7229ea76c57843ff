import type { MessageKey } from '@/i18n';
import { toCallFailure } from '@/store/callFailure';

/** Why a stored login no longer counts, if that is what the workspace says. Servers have no code for it, only words. */
export function endOfSession(failure: unknown): Extract<MessageKey, 'Logged_out_by_server' | 'Token_expired'> | null {
	const { data, reason, message } = toCallFailure(failure);
	const words = String(data?.message ?? reason ?? message ?? '').toLowerCase();
	if (words.includes("you've been logged out by the server")) return 'Logged_out_by_server';
	return words.includes('your session has expired') ? 'Token_expired' : null;
}
