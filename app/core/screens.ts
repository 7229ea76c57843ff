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

/**
 * One line of the table. The name is a type parameter so that the compiler checks a component
 * against the parameters of its own screen: the mapped type of `screens` gives RoomView a
 * Screen<'RoomView'> and no other. The keys aren't optional there, so a screen that is left out
 * must still be written down as undefined. In stacks.tsx the name is dropped from the type, and
 * the entries become a flat list in which an undefined one leaves no trace, so no stack gets a
 * route for it.
 */
interface Screen<Name extends ScreenName> {
	/** Asked for when the screen opens: on a phone a module runs when it is first needed. */
	readonly getComponent: () => ComponentType<NativeStackScreenProps<AppParams, Name>>;
	/**
	 * screensIn picks a screen for a place when this list includes it, and routesIn makes a route
	 * of each hit. LegalView, with 'start', 'settings' and 'sheet', thus becomes three routes of
	 * the same name, which share one draw function. The routes of a stack follow the order of the
	 * table, but what it begins with is set by the `first` of ScreenStack. A screen named there
	 * must have that place in its list, or the stack has no such route. An empty list passes the
	 * compiler and leaves the screen without a route anywhere.
	 */
	readonly in: readonly Place[];
	/**
	 * Handed to the route as it stands, where it wins over the screenOptions of the navigator,
	 * such as the common header and its colours. Without it those apply unchanged. It is a plain
	 * object and not a function, so it can't depend on the parameters of a route or on the theme.
	 * It also holds for all places of a screen: the empty title of RoomView counts both in 'chats'
	 * and in 'besideList', and keeps the library from falling back on the route's name.
	 */
	readonly options?: NativeStackNavigationOptions;
}

/** Somebody may call while the user adds another workspace, or shares something. */
const CALL_PLACES: readonly Place[] = ['abovePhone', 'aboveTablet', 'aboveStart', 'share'];

/** `undefined` stands for a screen that this version doesn't have: what leads there hides, as it would for a forgotten one. */
export const screens: { readonly [Name in ScreenName]: Screen<Name> | undefined } = {
	NewServerView: { getComponent: () => NewServerView, in: ['start'] },
	WorkspaceView: { getComponent: () => WorkspaceView, in: ['start'] },
	LoginView: { getComponent: () => LoginView, in: ['start'] },
	AuthenticationWebView: { getComponent: () => AuthenticationWebView, in: ['aboveStart'] },
	RegisterView: { getComponent: () => RegisterView, in: ['start'] },
	ForgotPasswordView: { getComponent: () => ForgotPasswordView, in: ['start'] },
	SendEmailConfirmationView: { getComponent: () => SendEmailConfirmationView, in: ['start'] },
	LegalView: { getComponent: () => LegalView, in: ['start', 'settings', 'sheet'] },
	SetUsernameView: { getComponent: () => SetUsernameView, in: ['username'] },
	RoomsListView: { getComponent: () => RoomsListViewWithProvider, in: ['chats'], options: { freezeOnBlur: true } },
	RoomView: { getComponent: () => RoomView, in: ['chats', 'besideList'], options: { title: '' } },
	DirectoryView: { getComponent: () => DirectoryView, in: ['chats', 'sheet'] },
	NewMessageView: { getComponent: () => NewMessageView, in: ['newMessage', 'sheet'] },
	SelectedUsersView: { getComponent: () => SelectedUsersView, in: ['chats', 'newMessage', 'sheet'] },
	CreateChannelView: { getComponent: () => CreateChannelView, in: ['chats', 'newMessage', 'sheet'] },
	CreateDiscussionView: { getComponent: () => CreateDiscussionView, in: ['newMessage', 'sheet'] },
	ForwardMessageView: { getComponent: () => ForwardMessageView, in: ['newMessage', 'sheet'] },
	RoomActionsView: { getComponent: () => RoomActionsView, in: ['chats', 'sheet'] },
	RoomInfoView: { getComponent: () => RoomInfoView, in: ['chats', 'sheet'] },
	SelectListView: { getComponent: () => SelectListView, in: ['chats', 'sheet'] },
	ReportUserView: { getComponent: () => ReportUserView, in: ['chats', 'sheet'] },
	RoomMembersView: { getComponent: () => RoomMembersView, in: ['chats', 'sheet'] },
	RoomInfoEditView: { getComponent: () => RoomInfoEditView, in: ['chats', 'sheet'] },
	InviteUsersView: { getComponent: () => InviteUsersView, in: ['chats', 'sheet'] },
	InviteUsersEditView: { getComponent: () => InviteUsersEditView, in: ['chats', 'sheet'] },
	NotificationPrefView: { getComponent: () => NotificationPreferencesView, in: ['chats', 'sheet'] },
	AutoTranslateView: { getComponent: () => AutoTranslateView, in: ['chats', 'sheet'] },
	ReadReceiptsView: { getComponent: () => ReadReceiptView, in: ['chats', 'sheet'] },
	SearchMessagesView: { getComponent: () => SearchMessagesView, in: ['chats', 'sheet'] },
	ThreadMessagesView: { getComponent: () => ThreadMessagesView, in: ['chats', 'sheet'] },
	DiscussionsView: { getComponent: () => DiscussionsView, in: ['chats', 'sheet'] },
	MessagesView: { getComponent: () => MessagesView, in: ['chats', 'sheet'] },
	TeamChannelsView: { getComponent: () => TeamChannelsView, in: ['chats', 'sheet'] },
	AddChannelTeamView: { getComponent: () => AddChannelTeamView, in: ['chats', 'sheet'] },
	AddExistingChannelView: { getComponent: () => AddExistingChannelView, in: ['chats', 'sheet'] },
	QueueListView: { getComponent: () => QueueListView, in: ['chats', 'sheet'] },
	CloseLivechatView: { getComponent: () => CloseLivechatView, in: ['chats', 'sheet'] },
	ForwardLivechatView: { getComponent: () => ForwardLivechatView, in: ['chats', 'sheet'] },
	PickerView: { getComponent: () => PickerView, in: ['chats', 'sheet'] },
	LivechatEditView: { getComponent: () => LivechatEditView, in: ['chats', 'sheet'] },
	CannedResponsesListView: { getComponent: () => CannedResponsesListView, in: ['chats', 'sheet'] },
	CannedResponseDetail: { getComponent: () => CannedResponseDetail, in: ['chats', 'sheet'] },
	SettingsView: { getComponent: () => SettingsView, in: ['settings', 'sheet'] },
	LanguageView: { getComponent: () => LanguageView, in: ['settings', 'sheet'] },
	DefaultBrowserView: { getComponent: () => DefaultBrowserView, in: ['settings', 'sheet'] },
	MediaAutoDownloadView: { getComponent: () => MediaAutoDownload, in: ['settings', 'sheet'] },
	SecurityPrivacyView: { getComponent: () => SecurityPrivacyView, in: ['settings', 'sheet'] },
	ScreenLockConfigView: { getComponent: () => ScreenLockConfigView, in: ['settings', 'sheet'] },
	GetHelpView: { getComponent: () => GetHelpView, in: ['settings'] },
	AccessibilityAndAppearanceView: {
		// ScreenInLanguage calls this function whenever it is drawn, so it has to give back the
		// same component each time. One made inside the function would be a new type to React at
		// each drawing, and the screen would be mounted anew and lose its state. Returning the
		// imported name, as here, avoids that. DisplayPrefsView and ThemeView have the same two
		// places, so routesIn gives all three together, for the drawer's stack on a phone as well
		// as for the sheet on a tablet.
		getComponent: () => AccessibilityAndAppearanceView,
		in: ['accessibility', 'sheet']
	},
	DisplayPrefsView: { getComponent: () => DisplayPrefsView, in: ['accessibility', 'sheet'] },
	AdminPanelView: { getComponent: () => AdminPanelView, in: ['adminPanel', 'sheet'] },
	ThemeView: { getComponent: () => ThemeView, in: ['accessibility', 'sheet'] },
	ProfileView: { getComponent: () => ProfileView, in: ['profile', 'sheet'] },
	ChangeAvatarView: { getComponent: () => ChangeAvatarView, in: ['chats', 'profile', 'sheet'] },
	ChangePasswordView: { getComponent: () => ChangePasswordView, in: ['profile', 'sheet'] },
	UserPreferencesView: { getComponent: () => UserPreferencesView, in: ['profile', 'sheet'] },
	UserNotificationPrefView: { getComponent: () => UserNotificationPreferencesView, in: ['profile', 'sheet'] },
	SupportedVersionsWarning: { getComponent: () => SupportedVersionsWarningScreen, in: ['sheet'] },
	PushTroubleshootView: { getComponent: () => PushTroubleshootView, in: ['chats', 'profile', 'settings', 'sheet'] },
	StatusView: { getComponent: () => StatusView, in: ['abovePhone', 'sheet'] },
	E2ESaveYourPasswordView: { getComponent: () => E2ESaveYourPasswordView, in: ['savePassword', 'sheet'] },
	E2EHowItWorksView: { getComponent: () => E2EHowItWorksView, in: ['savePassword', 'sheet'] },
	E2EEnterYourPasswordView: { getComponent: () => E2EEnterYourPasswordView, in: ['enterPassword', 'sheet'] },
	E2EEncryptionSecurityView: {
		// On a phone this screen is needed in two stacks. For 'enterPassword' the table yields two
		// routes, E2EEnterYourPasswordView and this one, so it can open on top of the password
		// form without leaving that stack. With 'settings' alone, the password stack would have no
		// route of this name, and a request from there would have to be met by another navigator.
		// On a tablet one place is enough, since 'sheet' holds the password form and the settings
		// alike.
		getComponent: () => E2EEncryptionSecurityView,
		in: ['settings', 'enterPassword', 'sheet']
	},
	E2EEToggleRoomView: { getComponent: () => E2EEToggleRoomView, in: ['chats', 'sheet'] },
	CallView: {
		// Both call screens take their places from the same list, so a place added to CALL_PLACES
		// gives a route to the two of them at once, and they can't drift apart. The list is
		// readonly because it is shared: a change made through one entry would also reach the
		// other. headerShown takes away the common header that defaultHeader would put above the
		// call, and the presentation lays the screen over the one below as a modal instead of
		// pushing it like an ordinary page.
		getComponent: () => CallView,
		in: CALL_PLACES,
		options: { headerShown: false, presentation: 'containedModal' }
	},
	JitsiMeetView: {
		// The same as CallView but for the animation: this screen appears and goes without a
		// transition. The options of the two are separate objects, unlike their places, so a
		// change of header or presentation that is meant for both has to be made twice. Four
		// places mean four routes with one draw function, yet each navigator mounts an instance of
		// its own. State kept inside the component therefore doesn't pass from a call above the
		// start to one above the phone's stacks; what must outlast such a move has to live
		// elsewhere.
		getComponent: () => JitsiMeetView,
		in: CALL_PLACES,
		options: { headerShown: false, animation: 'none', presentation: 'containedModal' }
	},
	AttachmentView: { getComponent: () => AttachmentView, in: ['abovePhone', 'aboveTablet'] },
	ModalBlockView: { getComponent: () => ModalBlockView, in: ['abovePhone', 'aboveTablet'] },
	ShareListView: { getComponent: () => ShareListView, in: ['share'] },
	ShareView: { getComponent: () => ShareView, in: ['share', 'abovePhone', 'aboveTablet'] },
	SelectServerView: { getComponent: () => SelectServerView, in: ['share'] }
};
