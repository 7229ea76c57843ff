/** What the screens of this area are opened with. */

import type { RoomFields } from '@/database/models/workspace/Subscription';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		ProfileView: undefined;
		SettingsView: undefined;
		LanguageView: undefined;
		DefaultBrowserView: undefined;
		MediaAutoDownloadView: undefined;
		SecurityPrivacyView: undefined;
		ScreenLockConfigView: undefined;
		GetHelpView: undefined;
		AccessibilityAndAppearanceView: undefined;
		DisplayPrefsView: undefined;
		ThemeView: undefined;
		StatusView: undefined;
		AdminPanelView: undefined;
		ChangePasswordView: undefined;
		UserPreferencesView: undefined;
		UserNotificationPrefView: undefined;
		PushTroubleshootView: undefined;
		/** The picture of the user, or of a room. */
		ChangeAvatarView: {
			readonly context: 'profile' | 'room';
			readonly titleHeader?: string;
			readonly room?: RoomFields & { readonly rid: string };
			/** The letter of the room's type. */
			readonly t?: string;
		};
	}
}
