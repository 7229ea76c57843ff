/**
 * The public settings of a workspace by id, with the type that a workspace gives each of them. An id that the app
 * does not know may be there too.
 */
export interface PublicSettings {
	readonly Accounts_AllowEmailChange?: boolean;
	readonly Accounts_AllowPasswordChange?: boolean;
	readonly Accounts_AllowRealNameChange?: boolean;
	readonly Accounts_AllowUserAvatarChange?: boolean;
	readonly Accounts_AllowUserProfileChange?: boolean;
	readonly Accounts_AllowUserStatusMessageChange?: boolean;
	readonly Accounts_AllowUsernameChange?: boolean;
	readonly Accounts_AvatarBlockUnauthenticatedAccess?: boolean;
	readonly Accounts_EmailVerification?: boolean;
	readonly Accounts_PasswordReset?: boolean;
	readonly Accounts_Password_Policy_Enabled?: boolean;
	readonly Accounts_Password_Policy_ForbidRepeatingCharacters?: boolean;
	readonly Accounts_Password_Policy_AtLeastOneLowercase?: boolean;
	readonly Accounts_Password_Policy_AtLeastOneUppercase?: boolean;
	readonly Accounts_Password_Policy_AtLeastOneNumber?: boolean;
	readonly Accounts_Password_Policy_AtLeastOneSpecialCharacter?: boolean;
	readonly Accounts_ShowFormLogin?: boolean;
	readonly Accounts_ManuallyApproveNewUsers?: boolean;
	readonly API_Use_REST_For_DDP_Calls?: boolean;
	readonly Accounts_iframe_enabled?: boolean;
	readonly API_Embed?: boolean;
	readonly CROWD_Enable?: boolean;
	readonly E2E_Enable?: boolean;
	readonly E2E_Enabled_Default_PrivateRooms?: boolean;
	readonly E2E_Enable_Encrypt_Files?: boolean;
	readonly FileUpload_ProtectFiles?: boolean;
	readonly FEDERATION_Enabled?: boolean;
	readonly LDAP_Enable?: boolean;
	readonly Livechat_request_comment_when_closing_conversation?: boolean;
	readonly Message_AllowDeleting?: boolean;
	readonly Message_AllowEditing?: boolean;
	readonly Message_AllowPinning?: boolean;
	readonly Message_AllowStarring?: boolean;
	readonly Message_AudioRecorderEnabled?: boolean;
	readonly Store_Last_Message?: boolean;
	readonly UI_Allow_room_names_with_special_chars?: boolean;
	readonly UI_Use_Real_Name?: boolean;
	readonly Message_Read_Receipt_Enabled?: boolean;
	readonly Message_Read_Receipt_Store_Users?: boolean;
	readonly Threads_enabled?: boolean;
	readonly AutoTranslate_Enabled?: boolean;
	readonly CAS_enabled?: boolean;
	readonly Force_Screen_Lock?: boolean;
	readonly Allow_Save_Media_to_Gallery?: boolean;
	readonly Canned_Responses_Enable?: boolean;
	readonly Livechat_allow_manual_on_hold?: boolean;
	readonly VideoConf_Enable_DMs?: boolean;
	readonly VideoConf_Enable_Channels?: boolean;
	readonly VideoConf_Enable_Groups?: boolean;
	readonly VideoConf_Enable_Teams?: boolean;
	readonly Accounts_AllowDeleteOwnAccount?: boolean;
	readonly Presence_broadcast_disabled?: boolean;
	readonly Omnichannel_call_provider?: string | boolean;
	readonly Accounts_RequirePasswordConfirmation?: boolean;
	readonly E2E_Enabled_Mentions?: boolean;
	readonly Federation_Service_Enabled?: boolean;
	readonly Federation_Matrix_enabled?: boolean;
	readonly VoIP_ZeziVaduzi_SIP_Integration_For_Internal_Calls?: boolean;
	readonly Jitsi_Enable_Teams?: boolean;
	readonly Jitsi_Enable_Channels?: boolean;
	readonly Jitsi_Enabled?: boolean;
	readonly Jitsi_SSL?: boolean;
	readonly Jitsi_Enabled_TokenAuth?: boolean;
	readonly Jitsi_URL_Room_Hash?: boolean;

	readonly Accounts_CustomFields?: string;
	readonly Accounts_EmailOrUsernamePlaceholder?: string;
	readonly Accounts_NamePlaceholder?: string;
	readonly Accounts_PasswordPlaceholder?: string;
	readonly Accounts_RegistrationForm?: string;
	readonly Accounts_RegistrationForm_LinkReplacementText?: string;
	readonly Accounts_Iframe_api_url?: string;
	readonly Accounts_Iframe_api_method?: string;
	readonly Accounts_Directory_DefaultView?: string;
	readonly Message_TimeFormat?: string;
	readonly Message_TimeAndDateFormat?: string;
	readonly Site_Name?: string;
	readonly Site_Url?: string;
	readonly uniqueID?: string;
	readonly FileUpload_MediaTypeWhiteList?: string;
	readonly API_Gitlab_URL?: string;
	readonly CAS_login_url?: string;
	readonly Accounts_AllowInvisibleStatusOption?: string | boolean;
	readonly Accounts_AvatarExternalProviderUrl?: string;
	readonly Accounts_RoomAvatarExternalProviderUrl?: string;
	readonly CDN_PREFIX?: string;
	readonly Accounts_ConfirmPasswordPlaceholder?: string;
	readonly UTF8_User_Names_Validation?: string;
	readonly VoIP_ZeziVaduzi_Ice_Servers?: string;
	readonly Jitsi_Domain?: string;
	readonly Jitsi_URL_Room_Prefix?: string;

	readonly Accounts_Password_Policy_MinLength?: number;
	readonly Accounts_Password_Policy_MaxLength?: number;
	readonly Accounts_Password_Policy_ForbidRepeatingCharactersCount?: number;
	readonly DirectMesssage_maxUsers?: number;
	readonly Message_AllowDeleting_BlockDeleteInMinutes?: number;
	readonly Message_AllowEditing_BlockEditInMinutes?: number;
	readonly Message_GroupingPeriod?: number;
	readonly FileUpload_MaxFileSize?: number;
	readonly Force_Screen_Lock_After?: number;
	readonly Number_of_users_autocomplete_suggestions?: number;
	readonly VoIP_ZeziVaduzi_Ice_Gathering_Timeout?: number;

	readonly Hide_System_Messages?: readonly string[];

	readonly Assets_favicon_512?: { readonly url?: string; readonly defaultUrl?: string };

	readonly [id: string]: unknown;
}
