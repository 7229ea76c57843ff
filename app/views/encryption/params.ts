/** What the screens of this area are opened with. */

export {};

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		E2ESaveYourPasswordView: undefined;
		E2EHowItWorksView: { readonly showCloseModal?: boolean } | undefined;
		E2EEnterYourPasswordView: undefined;
		E2EEToggleRoomView: { readonly rid: string };
		E2EEncryptionSecurityView: undefined;
	}
}
