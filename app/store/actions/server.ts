import { SERVER } from '../actionTypes';

/** Asks for a workspace to be added. `fromServerHistory`: its address was picked from those used before. */
export const serverRequest = (server: string, username: string | null = null, fromServerHistory = false) => ({
	type: SERVER.REQUEST,
	server,
	username,
	fromServerHistory
});

export const serverSuccess = () => ({ type: SERVER.SUCCESS });

/** `failureMessage` is shown as it stands, so it comes translated. */
export const serverFailure = (failureMessage?: string) => ({ type: SERVER.FAILURE, failureMessage });

/**
 * `fetchVersion`: ask the workspace for its version and name again. `changeServer`: the user switches from another
 * workspace, so the login comes before the screens.
 */
export const selectServerRequest = (server: string, version: string, fetchVersion = true, changeServer = false) => ({
	type: SERVER.SELECT_REQUEST,
	server,
	version,
	fetchVersion,
	changeServer
});

export const selectServerSuccess = ({
	server,
	version,
	name
}: {
	readonly server: string;
	readonly version: string;
	readonly name: string | null;
}) => ({ type: SERVER.SELECT_SUCCESS, server, version, name });

export const selectServerFailure = () => ({ type: SERVER.SELECT_FAILURE });

export const selectServerCancel = () => ({ type: SERVER.SELECT_CANCEL });

/** Nothing in the store may be taken for the next workspace's: `rootReducer` begins anew what belongs to one. */
export const leaveServer = () => ({ type: SERVER.LEAVE });

export const selectServerClear = () => ({ type: SERVER.CLEAR });

export const serverInitAdd = (previousServer: string) => ({ type: SERVER.INIT_ADD, previousServer });

export const serverFinishAdd = () => ({ type: SERVER.FINISH_ADD });
