/*
 * Gathers from the store and the database what a picture needs and passes it on to Avatar, which
 * takes all its values from the caller. The signed-in user, the workspace's addresses and the
 * picture's version come from separate hooks, and text serves both as the name to draw and as the
 * key to the version.
 */
import { shallowEqual } from 'react-redux';
import { useChangedAvatar } from '@/store/changedAvatars';
import { SubscriptionType } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { Avatar, type AvatarProps } from './Avatar';
import { useAvatarETag } from './useAvatarETag';
import { useAvatarWorkspace } from './useAvatarWorkspace';

export type AvatarContainerProps = Pick<
	AvatarProps,
	| 'style'
	| 'text'
	| 'avatar'
	| 'emoji'
	| 'size'
	| 'borderRadius'
	| 'type'
	| 'children'
	| 'onPress'
	| 'isStatic'
	| 'rid'
	| 'accessibilityLabel'
	| 'accessible'
>;

/** The picture of a user or a room of the workspace in use. */
export function AvatarContainer({ text = '', ...rest }: AvatarContainerProps) {
	// The selector builds a new object on each run, so without shallowEqual it would look changed
	// after every store update.
	const { id, token, username } = useAppSelector(state => {
		const user = getUserSelector(state);
		return { id: user.id, token: user.token, username: user.username };
	}, shallowEqual);
	const workspace = useAvatarWorkspace();
	const { avatarETag } = useAvatarETag({ username, text, type: rest.type, rid: rest.rid, id });

	// A missing type counts as a person, just like DIRECT.
	const isPerson = !rest.type || rest.type === SubscriptionType.DIRECT;
	const changed = useChangedAvatar(workspace.server, isPerson ? text : '');

	// The stored version wins, and changed counts only while that one is empty.
	return <Avatar {...rest} {...workspace} text={text} userId={id} token={token} avatarETag={avatarETag || changed} />;
}
