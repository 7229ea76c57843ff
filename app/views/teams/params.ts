/** What the screens of this area are opened with. */

export {};

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		/** `joined` tells whether the user belongs to the team's main room. */
		TeamChannelsView: { readonly teamId: string; readonly joined: boolean };
		/** The room is the team's main room. */
		AddChannelTeamView: { readonly teamId: string; readonly rid: string; readonly t: string };
		AddExistingChannelView: { readonly teamId: string };
	}
}
