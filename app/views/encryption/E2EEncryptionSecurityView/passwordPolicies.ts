import { meetsPolicy, type PasswordPolicy } from '@/containers/PasswordPolicies/useVerifyPassword';
import i18n from '@/i18n';

const LEAST = 30;

/** The password is all that protects the keys at the workspace, so the workspace's own rules don't count here. */
export const E2E_PASSWORD_POLICIES = (): readonly PasswordPolicy[] => [
	{
		name: 'MinLength',
		label: i18n.t('At_Least_Characters', { quantity: LEAST }),
		regex: new RegExp(`.{${LEAST}}`)
	},
	{ name: 'AtLeastOneLowercase', label: i18n.t('At_Least_1_Lowercase_Letter'), regex: /[a-z]/ },
	{ name: 'AtLeastOneUppercase', label: i18n.t('At_Least_1_Uppercase_Letter'), regex: /[A-Z]/ },
	{ name: 'AtLeastOneNumber', label: i18n.t('At_Least_1_Number'), regex: /[0-9]/ },
	{ name: 'AtLeastOneSpecialCharacter', label: i18n.t('At_Least_1_Symbol'), regex: /[^A-Za-z0-9]/ }
];

export const validateE2EPassword = (password: string): boolean =>
	E2E_PASSWORD_POLICIES().every(policy => meetsPolicy(policy, password));
