import { ENCRYPTION } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch } from '../patch';

interface EncryptionState {
	readonly enabled: boolean;
	/** Which banner the rooms list shows; empty for none. */
	readonly banner: string;
	/** The password last typed did not open the user's key. */
	readonly failure: boolean;
}

export const initialState: EncryptionState = { enabled: false, banner: '', failure: false };

export default function encryption(state = initialState, action: AppAction): EncryptionState {
	switch (action.type) {
		case ENCRYPTION.SET:
			return patch(state, { enabled: action.enabled, banner: action.banner });
		case ENCRYPTION.SET_BANNER:
			return patch(state, { banner: action.banner });
		case ENCRYPTION.DECODE_KEY:
			return patch(state, { failure: false });
		case ENCRYPTION.DECODE_KEY_FAILURE:
			return patch(state, { enabled: false, failure: true });
		default:
			return state;
	}
}
