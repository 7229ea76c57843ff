/*
 * Measures a new password against the workspace's settings and throws the same refusal whichever
 * rule fails. With the policy off everything passes.
 */
import type { Records } from '../records/records';
import { Refusal } from '../server/refusal';

/** What the workspace demands of every new password, wherever it is chosen. */
export function checkPasswordPolicy({ settings }: Records, password: string): void {
	if (!settings.isOn('Accounts_Password_Policy_Enabled')) return;
	const rules: [string, RegExp][] = [
		['AtLeastOneLowercase', /[a-z]/],
		['AtLeastOneUppercase', /[A-Z]/],
		['AtLeastOneNumber', /\d/],
		['AtLeastOneSpecialCharacter', /[^A-Za-z0-9 ]/]
	];
	const least = Number(settings.value('Accounts_Password_Policy_MinLength'));
	const most = Number(settings.value('Accounts_Password_Policy_MaxLength'));
	// A maximum of 0 or less means no upper limit.
	const isLongEnough = password.length >= least && (most <= 0 || password.length <= most);
	// A rule that is switched off counts as met.
	const isMet = rules.every(
		([rule, sign]) => !settings.isOn(`Accounts_Password_Policy_${rule}`) || sign.test(password)
	);
	// Matches one character followed by at least that many copies of itself: with 3, 'aaa' passes
	// and 'aaaa' is refused.
	const repeats = new RegExp(`(.)\\1{${settings.value('Accounts_Password_Policy_ForbidRepeatingCharactersCount')},}`);
	const isRepeating = settings.isOn('Accounts_Password_Policy_ForbidRepeatingCharacters') && repeats.test(password);
	if (!isLongEnough || !isMet || isRepeating) {
		throw new Refusal('error-password-policy-not-met', "Password does not meet the server's policy");
	}
}
