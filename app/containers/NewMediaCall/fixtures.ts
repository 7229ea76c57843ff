/** Whom the stories of new calls offer. */
import { type PeerOption, usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { ALAN, ALMA } from '@/stories/people';
import type { StoryDecorator } from '@/stories/storyFile';
import { withState } from '@/stories/withState';

/**
 * The value serves as the id for the presence and becomes part of the row's test id, here
 * 'new-media-call-option-user-1'.
 */
export const alma: PeerOption = { type: 'user', value: 'user-1', label: ALMA.name, username: ALMA.username };
export const alan: PeerOption = { type: 'user', value: 'user-2', label: ALAN.name, username: ALAN.username };
/**
 * The value is the bare number and the label the same number spaced for reading. There is no user
 * name, and the row shows a phone icon instead of an avatar.
 */
export const telephone: PeerOption = { type: 'sip', value: '+5511912345678', label: '+55 11 91234-5678' };

/**
 * Shares 'user-2' with alan, so one of them needs another value when both are in a list.
 */
export const longLabel: PeerOption = {
	type: 'user',
	value: 'user-2',
	label: 'Long display name to validate text truncation behavior for PeerItem in narrow widths',
	username: 'very.long.username'
};

/** With a search in which so much has been typed, found or chosen. */
export const withSearch = (
	state: Partial<Pick<ReturnType<typeof usePeerAutocompleteStore.getState>, 'filter' | 'options' | 'selectedPeer'>>
): StoryDecorator => withState(() => usePeerAutocompleteStore.setState(state));
