/** The new picture that the user has picked and not saved yet. Each choice takes the place of the one before. */

export interface AvatarChoice {
	/** What is sent: an address, a picture as a data URL, or null to take a room's picture away. */
	readonly data: string | null;
	/** What is shown: an address, or a file on this device. */
	readonly url: string;
	readonly contentType: string;
	/** "url" for a typed address, "upload" for a picture of the user's, else the service that suggested it. */
	readonly service: string;
	/** An at sign and the user name when the user wants the picture that everybody has at first. */
	readonly resetUserAvatar: string;
}

export type AvatarAction =
	| { readonly type: 'CHANGE_AVATAR'; readonly payload: Partial<AvatarChoice> }
	| { readonly type: 'RESET_USER_AVATAR'; readonly payload: Pick<AvatarChoice, 'resetUserAvatar'> }
	| { readonly type: 'RESET_ROOM_AVATAR'; readonly payload: { readonly data: null } }
	/** The address that the user types leads to no picture any more. What they have picked elsewhere stays. */
	| { readonly type: 'CLEAR_ADDRESS' };

export const initialState: AvatarChoice = { data: '', url: '', contentType: '', service: '', resetUserAvatar: '' };

export function reducer(state: AvatarChoice, action: AvatarAction): AvatarChoice {
	switch (action.type) {
		case 'CHANGE_AVATAR':
		case 'RESET_USER_AVATAR':
		case 'RESET_ROOM_AVATAR':
			return { ...initialState, ...action.payload };
		case 'CLEAR_ADDRESS':
			return state.service === 'url' ? initialState : state;
	}
}
