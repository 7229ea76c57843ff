/*
 * Builds a valibot schema for a workspace's public settings out of three lists of ids and a few
 * entries written singly. `each` gives all ids of a list one shared schema, and spreading the
 * results into `v.object` makes each id a key of its own. To add a setting, put its id in the list
 * of its value type: schema and type both follow. An id must stand in one list only, since a later
 * spread would replace the earlier schema. `v.object` drops keys that it doesn't name, and one
 * value of the wrong type fails the parse of the whole object.
 */
import * as v from 'valibot';
import { type Checked, texts } from '@/lib/schema';

/** The public settings that the app knows, by the type that a workspace gives their values. */
export const BOOLEAN_SETTINGS = [
	'Accounts_AllowEmailChange',
	'Accounts_AllowPasswordChange',
	'Accounts_AllowRealNameChange',
	'Accounts_AllowUserAvatarChange',
	'Accounts_AllowUserProfileChange',
	'Accounts_AllowUserStatusMessageChange',
	'Accounts_AllowUsernameChange',
	'Accounts_AvatarBlockUnauthenticatedAccess',
	'Accounts_EmailVerification',
	'Accounts_PasswordReset',
	'Accounts_Password_Policy_Enabled',
	'Accounts_Password_Policy_ForbidRepeatingCharacters',
	'Accounts_Password_Policy_AtLeastOneLowercase',
	'Accounts_Password_Policy_AtLeastOneUppercase',
	'Accounts_Password_Policy_AtLeastOneNumber',
	'Accounts_Password_Policy_AtLeastOneSpecialCharacter',
	'Accounts_ShowFormLogin',
	'Accounts_ManuallyApproveNewUsers',
	'API_Use_REST_For_DDP_Calls',
	'Accounts_iframe_enabled',
	'API_Embed',
	'CROWD_Enable',
	'E2E_Enable',
	'E2E_Enabled_Default_PrivateRooms',
	'E2E_Enable_Encrypt_Files',
	'FileUpload_ProtectFiles',
	'FEDERATION_Enabled',
	'LDAP_Enable',
	'Livechat_request_comment_when_closing_conversation',
	'Message_AllowDeleting',
	'Message_AllowEditing',
	'Message_AllowPinning',
	'Message_AllowStarring',
	'Message_AudioRecorderEnabled',
	'Store_Last_Message',
	'UI_Allow_room_names_with_special_chars',
	'UI_Use_Real_Name',
	'Message_Read_Receipt_Enabled',
	'Message_Read_Receipt_Store_Users',
	'Threads_enabled',
	'AutoTranslate_Enabled',
	'CAS_enabled',
	'Force_Screen_Lock',
	'Allow_Save_Media_to_Gallery',
	'Canned_Responses_Enable',
	'Livechat_allow_manual_on_hold',
	'VideoConf_Enable_DMs',
	'VideoConf_Enable_Channels',
	'VideoConf_Enable_Groups',
	'VideoConf_Enable_Teams',
	'Accounts_AllowDeleteOwnAccount',
	'Presence_broadcast_disabled',
	'Accounts_RequirePasswordConfirmation',
	'E2E_Enabled_Mentions',
	'Federation_Service_Enabled',
	'Federation_Matrix_enabled',
	'VoIP_ZeziVaduzi_SIP_Integration_For_Internal_Calls',
	'Jitsi_Enable_Teams',
	'Jitsi_Enable_Channels',
	'Jitsi_Enabled',
	'Jitsi_SSL',
	'Jitsi_Enabled_TokenAuth',
	'Jitsi_URL_Room_Hash'
] as const;

/**
 * Checked with `v.string()`, which looks at the type alone: an empty string passes, and so does
 * any text where an address or a format is expected. Code that reads one of these has to check the
 * content itself. As above, `as const` keeps the ids as literal types; without it the mapped type
 * in `each` would have no names to work from.
 */
export const TEXT_SETTINGS = [
	'Accounts_CustomFields',
	'Accounts_EmailOrUsernamePlaceholder',
	'Accounts_NamePlaceholder',
	'Accounts_PasswordPlaceholder',
	'Accounts_RegistrationForm',
	'Accounts_RegistrationForm_LinkReplacementText',
	'Accounts_Iframe_api_url',
	'Accounts_Iframe_api_method',
	'Accounts_Directory_DefaultView',
	'Message_TimeFormat',
	'Message_TimeAndDateFormat',
	'Site_Name',
	'Site_Url',
	'uniqueID',
	'FileUpload_MediaTypeWhiteList',
	'API_Gitlab_URL',
	'CAS_login_url',
	'Accounts_AvatarExternalProviderUrl',
	'Accounts_RoomAvatarExternalProviderUrl',
	'CDN_PREFIX',
	'Accounts_ConfirmPasswordPlaceholder',
	'UTF8_User_Names_Validation',
	'VoIP_ZeziVaduzi_Ice_Servers',
	'Jitsi_Domain',
	'Jitsi_URL_Room_Prefix'
] as const;

/**
 * `v.number()` converts nothing: 10 passes, while the text "10" and NaN are refused. It sets no
 * range either, so zero, negative numbers and fractions get through, and whoever reads a limit or
 * a period must decide what those mean.
 */
export const NUMBER_SETTINGS = [
	'Accounts_Password_Policy_MinLength',
	'Accounts_Password_Policy_MaxLength',
	'Accounts_Password_Policy_ForbidRepeatingCharactersCount',
	'DirectMesssage_maxUsers',
	'Message_AllowDeleting_BlockDeleteInMinutes',
	'Message_AllowEditing_BlockEditInMinutes',
	'Message_GroupingPeriod',
	'FileUpload_MaxFileSize',
	'Force_Screen_Lock_After',
	'Number_of_users_autocomplete_suggestions',
	'VoIP_ZeziVaduzi_Ice_Gathering_Timeout'
] as const;

/** The same schema for each of the ids. */
const each = <const Ids extends readonly string[], Schema>(ids: Ids, schema: Schema) =>
	Object.fromEntries(ids.map(id => [id, schema])) as { readonly [Id in Ids[number]]: Schema };

/** The public settings of a workspace by id. */
export const publicSettings = v.object({
	...each(BOOLEAN_SETTINGS, v.optional(v.boolean())),
	...each(TEXT_SETTINGS, v.optional(v.string())),
	...each(NUMBER_SETTINGS, v.optional(v.number())),
	Omnichannel_call_provider: v.optional(v.union([v.string(), v.boolean()])),
	Accounts_AllowInvisibleStatusOption: v.optional(v.union([v.string(), v.boolean()])),
	Hide_System_Messages: v.optional(texts),
	Assets_favicon_512: v.optional(v.looseObject({ url: v.optional(v.string()), defaultUrl: v.optional(v.string()) }))
});

/**
 * Derived from the schema, so the two can't drift apart. Every entry is optional, so a reader has
 * to expect `undefined` for a setting that the workspace didn't send. `null` isn't covered by
 * `v.optional` and is refused.
 */
export type PublicSettings = Checked<typeof publicSettings>;
