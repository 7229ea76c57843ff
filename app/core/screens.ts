/** All screens of the app. A new one is a line here, and its parameters a line in the `params.ts` of its area. */
import type { NativeStackNavigationOptions, NativeStackScreenProps } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { AppParams, ScreenName } from '@/lib/navigation/screens';
import { CallView } from '@/views/calls/CallView';
import { JitsiMeetView } from '@/views/calls/JitsiMeetView';
import { CreateChannelView } from '@/views/create/CreateChannelView';
import { CreateDiscussionView } from '@/views/create/CreateDiscussionView';
import { ForwardMessageView } from '@/views/create/ForwardMessageView';
import { NewMessageView } from '@/views/create/NewMessageView';
import { SelectedUsersView } from '@/views/create/SelectedUsersView';
import { E2EEncryptionSecurityView } from '@/views/encryption/E2EEncryptionSecurityView';
import { E2EEnterYourPasswordView } from '@/views/encryption/E2EEnterYourPasswordView';
import { E2EEToggleRoomView } from '@/views/encryption/E2EEToggleRoomView';
import { E2EHowItWorksView } from '@/views/encryption/E2EHowItWorksView';
import { E2ESaveYourPasswordView } from '@/views/encryption/E2ESaveYourPasswordView';
import { DirectoryView } from '@/views/find/DirectoryView';
import { CannedResponseDetail } from '@/views/omnichannel/CannedResponseDetail';
import { CannedResponsesListView } from '@/views/omnichannel/CannedResponsesListView';
import { CloseLivechatView } from '@/views/omnichannel/CloseLivechatView';
import { ForwardLivechatView } from '@/views/omnichannel/ForwardLivechatView';
import { LivechatEditView } from '@/views/omnichannel/LivechatEditView';
import { PickerView } from '@/views/omnichannel/PickerView';
import { QueueListView } from '@/views/omnichannel/QueueListView';
import { AttachmentView } from '@/views/room/AttachmentView';
import { ModalBlockView } from '@/views/room/ModalBlockView';
import { ReadReceiptView } from '@/views/room/ReadReceiptView';
import { RoomView } from '@/views/room/RoomView';
import { AutoTranslateView } from '@/views/roomInfo/AutoTranslateView';
import { DiscussionsView } from '@/views/roomInfo/DiscussionsView';
import { InviteUsersEditView } from '@/views/roomInfo/InviteUsersEditView';
import { InviteUsersView } from '@/views/roomInfo/InviteUsersView';
import { MessagesView } from '@/views/roomInfo/MessagesView';
import { NotificationPreferencesView } from '@/views/roomInfo/NotificationPreferencesView';
import { ReportUserView } from '@/views/roomInfo/ReportUserView';
import { RoomActionsView } from '@/views/roomInfo/RoomActionsView';
import { RoomInfoEditView } from '@/views/roomInfo/RoomInfoEditView';
import { RoomInfoView } from '@/views/roomInfo/RoomInfoView';
import { RoomMembersView } from '@/views/roomInfo/RoomMembersView';
import { SearchMessagesView } from '@/views/roomInfo/SearchMessagesView';
import { SelectListView } from '@/views/roomInfo/SelectListView';
import { ThreadMessagesView } from '@/views/roomInfo/ThreadMessagesView';
import { RoomsListViewWithProvider } from '@/views/rooms/RoomsListView';
import { AccessibilityAndAppearanceView } from '@/views/settings/AccessibilityAndAppearanceView';
import { AdminPanelView } from '@/views/settings/AdminPanelView';
import { ChangeAvatarView } from '@/views/settings/ChangeAvatarView';
import { ChangePasswordView } from '@/views/settings/ChangePasswordView';
import { DefaultBrowserView } from '@/views/settings/DefaultBrowserView';
import { DisplayPrefsView } from '@/views/settings/DisplayPrefsView';
import { GetHelpView } from '@/views/settings/GetHelpView';
import { LanguageView } from '@/views/settings/LanguageView';
import { MediaAutoDownload } from '@/views/settings/MediaAutoDownload';
import { ProfileView } from '@/views/settings/ProfileView';
import { PushTroubleshootView } from '@/views/settings/PushTroubleshootView';
import { ScreenLockConfigView } from '@/views/settings/ScreenLockConfigView';
import { SecurityPrivacyView } from '@/views/settings/SecurityPrivacyView';
import { SettingsView } from '@/views/settings/SettingsView';
import { StatusView } from '@/views/settings/StatusView';
import { ThemeView } from '@/views/settings/ThemeView';
import { UserNotificationPreferencesView } from '@/views/settings/UserNotificationPreferencesView';
import { UserPreferencesView } from '@/views/settings/UserPreferencesView';
import { SelectServerView } from '@/views/share/SelectServerView';
import { ShareListView } from '@/views/share/ShareListView';
import { ShareView } from '@/views/share/ShareView';
import { AuthenticationWebView } from '@/views/start/AuthenticationWebView';
import { ForgotPasswordView } from '@/views/start/ForgotPasswordView';
import { LegalView } from '@/views/start/LegalView';
import { LoginView } from '@/views/start/LoginView';
import { NewServerView } from '@/views/start/NewServerView';
import { RegisterView } from '@/views/start/RegisterView';
import { SendEmailConfirmationView } from '@/views/start/SendEmailConfirmationView';
import { SetUsernameView } from '@/views/start/SetUsernameView';
import { SupportedVersionsWarningScreen } from '@/views/start/SupportedVersions/SupportedVersionsWarning';
import { WorkspaceView } from '@/views/start/WorkspaceView';
import { AddChannelTeamView } from '@/views/teams/AddChannelTeamView';
import { AddExistingChannelView } from '@/views/teams/AddExistingChannelView';
import { TeamChannelsView } from '@/views/teams/TeamChannelsView';

/** Where a screen stands. One that stands in several stacks opens in that from which it is asked for. */
export type Place =
	// Before somebody has signed in, and what covers that.
	| 'start'
	| 'aboveStart'
	| 'username'
	// On a phone: the stacks of the drawer, those of the forms above it, and what covers everything.
	| 'chats'
	| 'profile'
	| 'settings'
	| 'adminPanel'
	| 'accessibility'
	| 'newMessage'
	| 'savePassword'
	| 'enterPassword'
	| 'abovePhone'
	// On a wide tablet: beside the rooms list, in the sheet that holds all forms, and what covers everything.
	| 'besideList'
	| 'sheet'
	| 'aboveTablet'
	// While another app shares something.
	| 'share';

interface Screen<Name extends ScreenName> {
	readonly component: ComponentType<NativeStackScreenProps<AppParams, Name>>;
	readonly in: readonly Place[];
	readonly options?: NativeStackNavigationOptions;
}

/** Somebody may call while the user adds another workspace, or shares something. */
const CALL_PLACES: readonly Place[] = ['abovePhone', 'aboveTablet', 'aboveStart', 'share'];

/** A name without a line here belongs to a screen that this version doesn't have. */
export const screens: { readonly [Name in ScreenName]?: Screen<Name> } = {
	NewServerView: { component: NewServerView, in: ['start'] },
	WorkspaceView: { component: WorkspaceView, in: ['start'] },
	LoginView: { component: LoginView, in: ['start'] },
	AuthenticationWebView: { component: AuthenticationWebView, in: ['aboveStart'] },
	RegisterView: { component: RegisterView, in: ['start'] },
	ForgotPasswordView: { component: ForgotPasswordView, in: ['start'] },
	SendEmailConfirmationView: { component: SendEmailConfirmationView, in: ['start'] },
	LegalView: { component: LegalView, in: ['start', 'settings', 'sheet'] },
	SetUsernameView: { component: SetUsernameView, in: ['username'] },
	RoomsListView: { component: RoomsListViewWithProvider, in: ['chats'], options: { freezeOnBlur: true } },
	RoomView: { component: RoomView, in: ['chats', 'besideList'], options: { title: '' } },
	DirectoryView: { component: DirectoryView, in: ['chats', 'sheet'] },
	NewMessageView: { component: NewMessageView, in: ['newMessage', 'sheet'] },
	SelectedUsersView: { component: SelectedUsersView, in: ['chats', 'newMessage', 'sheet'] },
	CreateChannelView: { component: CreateChannelView, in: ['chats', 'newMessage', 'sheet'] },
	CreateDiscussionView: { component: CreateDiscussionView, in: ['newMessage', 'sheet'] },
	ForwardMessageView: { component: ForwardMessageView, in: ['newMessage', 'sheet'] },
	RoomActionsView: { component: RoomActionsView, in: ['chats', 'sheet'] },
	RoomInfoView: { component: RoomInfoView, in: ['chats', 'sheet'] },
	SelectListView: { component: SelectListView, in: ['chats', 'sheet'] },
	ReportUserView: { component: ReportUserView, in: ['chats', 'sheet'] },
	RoomMembersView: { component: RoomMembersView, in: ['chats', 'sheet'] },
	RoomInfoEditView: { component: RoomInfoEditView, in: ['chats', 'sheet'] },
	InviteUsersView: { component: InviteUsersView, in: ['chats', 'sheet'] },
	InviteUsersEditView: { component: InviteUsersEditView, in: ['chats', 'sheet'] },
	NotificationPrefView: { component: NotificationPreferencesView, in: ['chats', 'sheet'] },
	AutoTranslateView: { component: AutoTranslateView, in: ['chats', 'sheet'] },
	ReadReceiptsView: { component: ReadReceiptView, in: ['chats', 'sheet'] },
	SearchMessagesView: { component: SearchMessagesView, in: ['chats', 'sheet'] },
	ThreadMessagesView: { component: ThreadMessagesView, in: ['chats', 'sheet'] },
	DiscussionsView: { component: DiscussionsView, in: ['chats', 'sheet'] },
	MessagesView: { component: MessagesView, in: ['chats', 'sheet'] },
	TeamChannelsView: { component: TeamChannelsView, in: ['chats', 'sheet'] },
	AddChannelTeamView: { component: AddChannelTeamView, in: ['chats', 'sheet'] },
	AddExistingChannelView: { component: AddExistingChannelView, in: ['chats', 'sheet'] },
	QueueListView: { component: QueueListView, in: ['chats', 'sheet'] },
	CloseLivechatView: { component: CloseLivechatView, in: ['chats', 'sheet'] },
	ForwardLivechatView: { component: ForwardLivechatView, in: ['chats', 'sheet'] },
	PickerView: { component: PickerView, in: ['chats', 'sheet'] },
	LivechatEditView: { component: LivechatEditView, in: ['chats', 'sheet'] },
	CannedResponsesListView: { component: CannedResponsesListView, in: ['chats', 'sheet'] },
	CannedResponseDetail: { component: CannedResponseDetail, in: ['chats', 'sheet'] },
	SettingsView: { component: SettingsView, in: ['settings', 'sheet'] },
	LanguageView: { component: LanguageView, in: ['settings', 'sheet'] },
	DefaultBrowserView: { component: DefaultBrowserView, in: ['settings', 'sheet'] },
	MediaAutoDownloadView: { component: MediaAutoDownload, in: ['settings', 'sheet'] },
	SecurityPrivacyView: { component: SecurityPrivacyView, in: ['settings', 'sheet'] },
	ScreenLockConfigView: { component: ScreenLockConfigView, in: ['settings', 'sheet'] },
	GetHelpView: { component: GetHelpView, in: ['settings'] },
	AccessibilityAndAppearanceView: { component: AccessibilityAndAppearanceView, in: ['accessibility', 'sheet'] },
	DisplayPrefsView: { component: DisplayPrefsView, in: ['accessibility', 'sheet'] },
	AdminPanelView: { component: AdminPanelView, in: ['adminPanel', 'sheet'] },
	ThemeView: { component: ThemeView, in: ['accessibility', 'sheet'] },
	ProfileView: { component: ProfileView, in: ['profile', 'sheet'] },
	ChangeAvatarView: { component: ChangeAvatarView, in: ['chats', 'profile', 'sheet'] },
	ChangePasswordView: { component: ChangePasswordView, in: ['profile', 'sheet'] },
	UserPreferencesView: { component: UserPreferencesView, in: ['profile', 'sheet'] },
	UserNotificationPrefView: { component: UserNotificationPreferencesView, in: ['profile', 'sheet'] },
	SupportedVersionsWarning: { component: SupportedVersionsWarningScreen, in: ['sheet'] },
	PushTroubleshootView: { component: PushTroubleshootView, in: ['chats', 'profile', 'settings', 'sheet'] },
	StatusView: { component: StatusView, in: ['abovePhone', 'sheet'] },
	E2ESaveYourPasswordView: { component: E2ESaveYourPasswordView, in: ['savePassword', 'sheet'] },
	E2EHowItWorksView: { component: E2EHowItWorksView, in: ['savePassword', 'sheet'] },
	E2EEnterYourPasswordView: { component: E2EEnterYourPasswordView, in: ['enterPassword', 'sheet'] },
	E2EEncryptionSecurityView: { component: E2EEncryptionSecurityView, in: ['settings', 'enterPassword', 'sheet'] },
	E2EEToggleRoomView: { component: E2EEToggleRoomView, in: ['chats', 'sheet'] },
	CallView: { component: CallView, in: CALL_PLACES, options: { headerShown: false, presentation: 'containedModal' } },
	JitsiMeetView: {
		component: JitsiMeetView,
		in: CALL_PLACES,
		options: { headerShown: false, animation: 'none', presentation: 'containedModal' }
	},
	AttachmentView: { component: AttachmentView, in: ['abovePhone', 'aboveTablet'] },
	ModalBlockView: { component: ModalBlockView, in: ['abovePhone', 'aboveTablet'] },
	ShareListView: { component: ShareListView, in: ['share'] },
	ShareView: { component: ShareView, in: ['share', 'abovePhone', 'aboveTablet'] },
	SelectServerView: { component: SelectServerView, in: ['share'] }
};
