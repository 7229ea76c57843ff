/** What the screens of this area are opened with. */

export {};

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		ProfileView: undefined;
		SettingsView: undefined;
		AccessibilityAndAppearanceView: undefined;
		E2ESaveYourPasswordView: undefined;
		E2EEnterYourPasswordView: undefined;
		StatusView: undefined;
		AdminPanelView: undefined;
		PushTroubleshootView: undefined;
	}
}
