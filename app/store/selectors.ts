import { createSelector } from 'reselect';
import { RootEnum } from './enums';
import { initialState as signedOut } from './reducers/login';
import type { RootState } from './rootReducer';

/** The signed-in user. A component may be shown above a store that has no login part; it then gets nothing. */
export const getUserSelector = (state: RootState) => state.login?.user;

/** The rooms list says what has to be done first. Links, notifications and shared content lead into rooms, too. */
export const mayEnterRooms = ({ login, supportedVersions }: RootState): boolean =>
	!login.user.requirePasswordChange && supportedVersions.status !== 'expired';

/** The user is adding another workspace, while this one stays connected for the way back. */
export const isAddingBeside =
	(address: string) =>
	({ app, server }: RootState): boolean =>
		app.root === RootEnum.ROOT_OUTSIDE && server.previousServer === address;

/** The customers' chats that wait for an agent. */
export const getInquiryQueueSelector = (state: RootState) => state.inquiry.queued;

/** Somebody's presence as it shows. "loading" while the workspace hasn't told it yet. */
export function getPresence({ settings, meteor, activeUsers }: RootState, userId: string | null | undefined): string {
	if (settings.Presence_broadcast_disabled) return 'disabled';
	if (!meteor.connected) return 'offline';
	return (userId && activeUsers[userId]?.status) || 'loading';
}

/** Whether there is any way to sign in that a "Login" button could lead to. */
export const getShowLoginButton = createSelector(
	[
		(state: RootState) => state.login.services ?? signedOut.services,
		(state: RootState) => state.settings.Accounts_ShowFormLogin ?? false,
		(state: RootState) => state.settings.Accounts_iframe_enabled ?? false
	],
	(services, showFormLogin, iframeEnabled) => showFormLogin || Object.keys(services).length > 0 || iframeEnabled
);

/** Whether people may create an account themselves. Some workspaces allow it only to those who have been invited. */
export function getIsRegistrationOpen({ settings, inviteLinks }: RootState): boolean {
	const form = settings.Accounts_RegistrationForm;
	return form === 'Public' || (form === 'Secret URL' && !!inviteLinks.token);
}
