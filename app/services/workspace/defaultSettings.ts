import { BOOLEAN_SETTINGS, NUMBER_SETTINGS, TEXT_SETTINGS } from '@/store/publicSettings';

export type ValueColumn = 'valueAsBoolean' | 'valueAsString' | 'valueAsNumber' | 'valueAsArray';

const held = (column: ValueColumn | null, ids: readonly string[]) => ids.map(id => [id, column] as const);

/**
 * The public settings that the app knows, by the column in which the database holds each one's value. Those that may
 * have one type or another are put into the column that fits.
 */
export const defaultSettings: ReadonlyMap<string, ValueColumn | null> = new Map([
	...held('valueAsBoolean', [...BOOLEAN_SETTINGS, 'Omnichannel_call_provider']),
	...held('valueAsString', [...TEXT_SETTINGS, 'Accounts_AllowInvisibleStatusOption']),
	...held('valueAsNumber', NUMBER_SETTINGS),
	...held('valueAsArray', ['Hide_System_Messages']),
	// Only fetched for the workspace's icon.
	...held(null, ['Assets_favicon_512'])
]);

/** What the login screens need; fetched on their own, before anybody has signed in. */
export const loginSettings: readonly string[] = [
	'API_Gitlab_URL',
	'CAS_enabled',
	'CAS_login_url',
	'Accounts_EmailVerification',
	'Accounts_ManuallyApproveNewUsers',
	'Accounts_ShowFormLogin',
	'LDAP_Enable',
	'CROWD_Enable',
	'Site_Url',
	'Accounts_RegistrationForm',
	'Accounts_RegistrationForm_LinkReplacementText',
	'Accounts_EmailOrUsernamePlaceholder',
	'Accounts_PasswordPlaceholder',
	'Accounts_PasswordReset',
	'Accounts_iframe_enabled',
	'Accounts_Iframe_api_url',
	'Accounts_Iframe_api_method'
];
