import { INVITE_LINKS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch } from '../patch';
import type { Invite } from '../types';

interface InviteLinksState {
	/** From a link that invited the user. */
	readonly token: string;
	/** The workspace that the link leads to. No other one may get the token. */
	readonly server: string;
	/** How long a new link holds; 0 for ever. */
	readonly days: number;
	/** How often a new link may be used; 0 without limit. */
	readonly maxUses: number;
	readonly invite: Invite;
}

export const initialState: InviteLinksState = {
	token: '',
	server: '',
	days: 1,
	maxUses: 0,
	invite: { rid: '', url: '', expires: '', maxUses: 0, uses: 0 }
};

export default function inviteLinks(state = initialState, action: AppAction): InviteLinksState {
	switch (action.type) {
		case INVITE_LINKS.SET_TOKEN:
			return patch(state, { token: action.token, server: action.server });
		case INVITE_LINKS.SET_PARAMS:
			return patch(state, action.params);
		case INVITE_LINKS.CREATE:
			// Who has just limited a link mustn't hand out the one from before.
			return patch(state, { invite: initialState.invite });
		case INVITE_LINKS.SET_INVITE:
			return patch(state, { invite: action.invite });
		case INVITE_LINKS.SUCCESS:
		case INVITE_LINKS.FAILURE:
		case INVITE_LINKS.CLEAR:
			return initialState;
		default:
			return state;
	}
}
