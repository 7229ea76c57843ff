/** What the screens of this area are opened with. */

export {};

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		CallView: undefined;
	}
}
