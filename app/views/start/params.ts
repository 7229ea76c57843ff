/** What the screens of this area are opened with. */

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		NewServerView: undefined;
		WorkspaceView: undefined;
		LoginView: LoginParams | undefined;
		RegisterView: { readonly title?: string };
		ForgotPasswordView: { readonly title?: string };
		SendEmailConfirmationView: { readonly user?: string };
		LegalView: undefined;
		AuthenticationWebView: AuthenticationParams;
		SetUsernameView: undefined;
		SupportedVersionsWarning: { readonly showCloseButton: boolean } | undefined;
	}
}

export interface LoginParams {
	readonly title?: string;
	/** Already in the form when the workspace was picked from the list of earlier ones. */
	readonly username?: string | null;
}

export interface AuthenticationParams {
	readonly url: string;
	readonly authType: 'saml' | 'cas' | 'iframe';
	/** Under which the workspace keeps the login. */
	readonly ssoToken?: string;
}
