import { tooManyRequests } from '@/helpers/alerts';
import i18n from '@/i18n';

/** The first code that the workspace's own contains decides. */
const messages = [
	['error-user-is-not-activated', 'Before_you_can_login'],
	['error-app-user-is-not-allowed-to-login', 'App_users_are_not_allowed_to_log_in_directly'],
	['user-not-found', 'User_not_found_or'],
	['error-login-blocked-for-ip', 'Login_has_been_temporarily_blocked_for_this_IP'],
	['error-login-blocked-for-user', 'Login_has_been_temporarily_blocked_for_this_User'],
	['error-invalid-email', 'Invalid_Email']
] as const;

/** What to tell the user about a refused login, given the workspace's error code, if there is one. */
export function handleLoginErrors(error: unknown): string {
	if (typeof error !== 'string') return i18n.t('Login_error');
	const known = messages.find(([code]) => error.includes(code));
	return (known && i18n.t(known[1])) ?? tooManyRequests(error) ?? i18n.t('Login_error');
}
