/** The public settings of the workspace, with the values that a fresh workspace has. */
import type { Streams } from '../server/streams';

/**
 * One stored setting. A change puts a new record in place of the old one instead of editing it, so
 * a record fetched earlier keeps its old value and time.
 */
export interface Setting {
	_id: string;
	value: unknown;
	/**
	 * Set when the store is built and again by each `change`, so an untouched setting carries the
	 * start time of this store.
	 */
	_updatedAt: Date;
}

/**
 * Values by setting id. `Readonly` is checked by the compiler alone and only one level deep:
 * arrays and objects held as values can still be altered in place.
 */
export type SettingValues = Readonly<Record<string, unknown>>;

export class Settings {
	private readonly byId = new Map<string, Setting>();

	/**
	 * Overrides are spread last, so they win over the defaults, and ids that the defaults lack are
	 * added. A key given as `undefined` wins too and hides its default. The copy is shallow: the
	 * list in `Hide_System_Messages` and the object in `Assets_favicon_512` are the same ones in
	 * each store, so replace them through `change` and don't edit them.
	 */
	constructor(
		overrides: SettingValues,
		private readonly streams: Streams
	) {
		for (const [id, value] of Object.entries({ ...DEFAULTS, ...overrides })) {
			this.byId.set(id, { _id: id, value, _updatedAt: new Date() });
		}
	}

	/**
	 * The array is fresh, but its records are the stored ones, so writing to one would alter the
	 * setting without telling a client.
	 */
	all(): Setting[] {
		return [...this.byId.values()];
	}

	/**
	 * An unknown id gives `undefined`, just as a setting stored with that value does.
	 */
	value(id: string): unknown {
		return this.byId.get(id)?.value;
	}

	/**
	 * Only the boolean `true` counts. An unknown id, the text 'true' or a number such as 8 for
	 * `DirectMesssage_maxUsers` is off.
	 */
	isOn(id: string): boolean {
		return this.value(id) === true;
	}

	/**
	 * Neither the id nor the type of the value is checked: an unknown id becomes a new setting. An
	 * equal value is still stored with a new time and published.
	 */
	change(id: string, value: unknown): void {
		this.byId.set(id, { _id: id, value, _updatedAt: new Date() });
		// Comes after the store is updated, so whoever reads the setting on hearing this gets the
		// new value. The event carries no `_updatedAt`.
		this.streams.publish('stream-notify-all', 'public-settings-changed', 'updated', { _id: id, value });
	}
}

/**
 * Stands below the class that reads it, which works because the constructor runs only when a store
 * is made. Making one while this module is still loading, above this line, would throw.
 */
const DEFAULTS: SettingValues = {
	Accounts_AllowDeleteOwnAccount: true,
	Accounts_AllowEmailChange: true,
	Accounts_AllowInvisibleStatusOption: true,
	Accounts_AllowPasswordChange: true,
	Accounts_AllowRealNameChange: true,
	Accounts_AllowUserAvatarChange: true,
	Accounts_AllowUserProfileChange: true,
	Accounts_AllowUserStatusMessageChange: true,
	Accounts_AllowUsernameChange: true,
	Accounts_AvatarBlockUnauthenticatedAccess: false,
	Accounts_AvatarExternalProviderUrl: '',
	Accounts_ConfirmPasswordPlaceholder: '',
	Accounts_CustomFields: '',
	Accounts_Directory_DefaultView: 'channels',
	Accounts_EmailOrUsernamePlaceholder: '',
	Accounts_EmailVerification: false,
	Accounts_Iframe_api_method: 'POST',
	Accounts_Iframe_api_url: '',
	Accounts_ManuallyApproveNewUsers: false,
	Accounts_NamePlaceholder: '',
	Accounts_PasswordPlaceholder: '',
	Accounts_PasswordReset: true,
	Accounts_Password_Policy_AtLeastOneLowercase: false,
	Accounts_Password_Policy_AtLeastOneNumber: false,
	Accounts_Password_Policy_AtLeastOneSpecialCharacter: false,
	Accounts_Password_Policy_AtLeastOneUppercase: false,
	Accounts_Password_Policy_Enabled: false,
	Accounts_Password_Policy_ForbidRepeatingCharacters: false,
	Accounts_Password_Policy_ForbidRepeatingCharactersCount: 3,
	Accounts_Password_Policy_MaxLength: -1,
	Accounts_Password_Policy_MinLength: 8,
	Accounts_RegistrationForm: 'Public',
	Accounts_RegistrationForm_LinkReplacementText: '',
	Accounts_RequirePasswordConfirmation: true,
	Accounts_RoomAvatarExternalProviderUrl: '',
	Accounts_ShowFormLogin: true,
	Accounts_iframe_enabled: false,
	API_Embed: true,
	API_Gitlab_URL: '',
	API_Use_REST_For_DDP_Calls: true,
	Allow_Save_Media_to_Gallery: true,
	Assets_favicon_512: { defaultUrl: 'assets/favicon.svg' },
	AutoTranslate_Enabled: true,
	CAS_enabled: false,
	CAS_login_url: '',
	CDN_PREFIX: '',
	CROWD_Enable: false,
	Canned_Responses_Enable: false,
	DirectMesssage_maxUsers: 8,
	E2E_Enable: false,
	E2E_Enable_Encrypt_Files: true,
	E2E_Enabled_Default_PrivateRooms: false,
	E2E_Enabled_Mentions: false,
	FEDERATION_Enabled: false,
	Federation_Matrix_enabled: false,
	Federation_Service_Enabled: false,
	FileUpload_Enabled: true,
	FileUpload_MaxFileSize: 104857600,
	FileUpload_MediaTypeWhiteList: '',
	FileUpload_ProtectFiles: true,
	Force_Screen_Lock: false,
	Force_Screen_Lock_After: 1800,
	Hide_System_Messages: [],
	Jitsi_Domain: '',
	Jitsi_Enable_Channels: false,
	Jitsi_Enable_Teams: false,
	Jitsi_Enabled: false,
	Jitsi_Enabled_TokenAuth: false,
	Jitsi_SSL: true,
	Jitsi_URL_Room_Hash: true,
	Jitsi_URL_Room_Prefix: '',
	LDAP_Enable: false,
	Livechat_allow_manual_on_hold: false,
	Livechat_request_comment_when_closing_conversation: true,
	Message_AllowDeleting: true,
	Message_AllowDeleting_BlockDeleteInMinutes: 0,
	Message_AllowEditing: true,
	Message_AllowEditing_BlockEditInMinutes: 0,
	Message_AllowPinning: true,
	Message_AllowStarring: true,
	Message_AudioRecorderEnabled: true,
	Message_GroupingPeriod: 300,
	Message_Read_Receipt_Enabled: false,
	Message_Read_Receipt_Store_Users: false,
	Message_TimeAndDateFormat: 'LLL',
	Message_TimeFormat: 'LT',
	Number_of_users_autocomplete_suggestions: 5,
	Omnichannel_call_provider: 'none',
	Presence_broadcast_disabled: false,
	Push_enable: true,
	Push_enable_gateway: true,
	Site_Name: 'Demo workspace',
	Site_Url: '',
	Store_Last_Message: true,
	Threads_enabled: true,
	UI_Allow_room_names_with_special_chars: false,
	UI_Use_Real_Name: false,
	UTF8_User_Names_Validation: '[0-9a-zA-Z-_.]+',
	VideoConf_Enable_Channels: true,
	VideoConf_Enable_DMs: true,
	VideoConf_Enable_Groups: true,
	VideoConf_Enable_Teams: true,
	VoIP_ZeziVaduzi_Ice_Gathering_Timeout: 5000,
	VoIP_ZeziVaduzi_Ice_Servers: '',
	VoIP_ZeziVaduzi_SIP_Integration_For_Internal_Calls: false,
	uniqueID: 'demo-workspace'
};
