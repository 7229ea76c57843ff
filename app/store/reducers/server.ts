/*
 * Tracks which workspace is selected and how its connection stands. A plain request checks a
 * workspace without changing the selection, whereas a select request puts the new address in place
 * at once and then waits for success, failure or cancel. `previousServer` runs beside this: no
 * selection step touches it, so it lasts until adding is finished or everything is cleared.
 */
import { SERVER } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch } from '../patch';

interface ServerState {
	readonly connecting: boolean;
	readonly connected: boolean;
	readonly failure: boolean;
	/** The workspace's address, the key of everything that is kept per workspace. */
	readonly server: string;
	readonly version: string;
	readonly name: string | null;
	readonly loading: boolean;
	/** While another workspace is being added: the one to go back to. */
	readonly previousServer: string | null;
	readonly changingServer: boolean;
	/** Translated, as it is shown. */
	readonly failureMessage?: string;
}

export const initialState: ServerState = {
	connecting: false,
	connected: false,
	failure: false,
	server: '',
	version: '',
	name: null,
	loading: true,
	previousServer: null,
	changingServer: false
};

export default function server(state = initialState, action: AppAction): ServerState {
	switch (action.type) {
		case SERVER.REQUEST:
			// `patch` keeps fields it isn't given, so the old message has to be set to `undefined`
			// by name to go away.
			return patch(state, { connecting: true, failure: false, failureMessage: undefined });
		case SERVER.FAILURE:
			return patch(state, {
				connecting: false,
				connected: false,
				failure: true,
				failureMessage: action.failureMessage
			});
		case SERVER.SELECT_REQUEST:
			// `name` isn't among these fields: until the selection succeeds it is still that of
			// the workspace before.
			return patch(state, {
				server: action.server,
				version: action.version,
				connecting: true,
				connected: false,
				loading: true,
				changingServer: action.changeServer
			});
		case SERVER.SELECT_SUCCESS:
			return patch(state, {
				server: action.server,
				version: action.version,
				name: action.name,
				connecting: false,
				connected: true,
				loading: false,
				changingServer: false,
				failureMessage: undefined
			});
		case SERVER.SELECT_FAILURE:
			// `server` and `version` stay those of the workspace that was tried.
			return patch(state, { connecting: false, connected: false, loading: false, changingServer: false });
		// Only a selection of the workspace that is connected already is cancelled.
		case SERVER.SELECT_CANCEL:
			return patch(state, { connecting: false, connected: true, loading: false, changingServer: false });
		case SERVER.CLEAR:
			// The initial state counts as loading, which would go on here with no selection to end
			// it.
			return { ...initialState, loading: false };
		case SERVER.INIT_ADD:
			return patch(state, { previousServer: action.previousServer });
		case SERVER.FINISH_ADD:
			return patch(state, { previousServer: null });
		default:
			return state;
	}
}
