/*
 * Turns the password settings of the workspace into a list of regular expressions and judges a
 * password by them. `usePasswordPolicies` builds the list anew from the settings on each render,
 * and `meetsPolicy` is the one place that knows how to read a rule. The validity check here and
 * the tips on the screen both go through it, so they agree.
 */
import i18n from '@/i18n';
import { useSetting } from '@/store/useSetting';

/** One rule of the workspace for new passwords. */
export interface PasswordPolicy {
	readonly name:
		| 'AtLeastOneLowercase'
		| 'AtLeastOneUppercase'
		| 'AtLeastOneNumber'
		| 'AtLeastOneSpecialCharacter'
		| 'ForbidRepeatingCharacters'
		| 'MaxLength'
		| 'MinLength';
	/** In the user's language. */
	readonly label: string;
	/** What the password must hold, or in the case of repeated characters must not. */
	readonly regex: RegExp;
}

/**
 * For repeated characters a match means failure, so the result is turned round. With a limit of 2,
 * "caaab" matches: true !== true gives false, not met. "aab" doesn't match: false !== true gives
 * true.
 */
export const meetsPolicy = ({ name, regex }: PasswordPolicy, password: string): boolean =>
	regex.test(password) !== (name === 'ForbidRepeatingCharacters');

/** The workspace's rules, null where it has none, and whether the password meets them and was typed twice alike. */
export function useVerifyPassword(password: string, confirmPassword: string) {
	const passwordPolicies = usePasswordPolicies();
	return {
		passwordPolicies,
		// Without policies the list is empty and `every` is true, so that only the equality of
		// both entries counts.
		isPasswordValid: () =>
			password === confirmPassword && (passwordPolicies ?? []).every(policy => meetsPolicy(policy, password))
	};
}

function usePasswordPolicies(): readonly PasswordPolicy[] | null {
	// All settings are read before the early return, because hooks must run in the same order on
	// each render.
	const isEnabled = useSetting('Accounts_Password_Policy_Enabled');
	const needsLowercase = useSetting('Accounts_Password_Policy_AtLeastOneLowercase');
	const needsUppercase = useSetting('Accounts_Password_Policy_AtLeastOneUppercase');
	const needsNumber = useSetting('Accounts_Password_Policy_AtLeastOneNumber');
	const needsSymbol = useSetting('Accounts_Password_Policy_AtLeastOneSpecialCharacter');
	const forbidsRepeating = useSetting('Accounts_Password_Policy_ForbidRepeatingCharacters');
	// The pattern wants one character and then at least this many copies of it, so 2 forbids three
	// in a row.
	const repeated = useSetting('Accounts_Password_Policy_ForbidRepeatingCharactersCount');
	// A limit of 12 gives `^.{1,12}$`, anchored at both ends, as a longer password would otherwise
	// match in part. An empty one fails it too.
	const most = useSetting('Accounts_Password_Policy_MaxLength');
	const least = useSetting('Accounts_Password_Policy_MinLength');

	if (!isEnabled) return null;
	// A rule that is off leaves `false` in its place. The order here is the order on the screen.
	const rules: (PasswordPolicy | false)[] = [
		!!needsLowercase && {
			name: 'AtLeastOneLowercase',
			label: i18n.t('At_Least_1_Lowercase_Letter'),
			regex: /[a-z]/
		},
		!!needsUppercase && {
			name: 'AtLeastOneUppercase',
			label: i18n.t('At_Least_1_Uppercase_Letter'),
			regex: /[A-Z]/
		},
		!!needsNumber && { name: 'AtLeastOneNumber', label: i18n.t('At_Least_1_Number'), regex: /[0-9]/ },
		!!needsSymbol && {
			name: 'AtLeastOneSpecialCharacter',
			label: i18n.t('At_Least_1_Symbol'),
			regex: /[^A-Za-z0-9 ]/
		},
		!!forbidsRepeating &&
			isCount(repeated) && {
				name: 'ForbidRepeatingCharacters',
				label: i18n.t('Max_Repeating_Characters', { quantity: repeated }),
				regex: new RegExp(`(.)\\1{${repeated},}`)
			},
		isCount(most) && {
			name: 'MaxLength',
			label: i18n.t('At_Most_Characters', { quantity: most }),
			regex: new RegExp(`^.{1,${most}}$`)
		},
		isCount(least) && {
			name: 'MinLength',
			label: i18n.t('At_Least_Characters', { quantity: least }),
			regex: new RegExp(`.{${least},}`)
		}
	];
	return rules.filter(rule => rule !== false);
}

/** A workspace turns a rule off by 0 or -1. */
const isCount = (value: number | undefined): value is number => Number.isInteger(value) && Number(value) > 0;
