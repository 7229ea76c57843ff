/*
 * Shows the lock screen in its four combinations of biometry and close button. Each story mounts
 * the view and then emits a lock request, since the view stays closed without one.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LocalAuthConstants } from '@/services/session/localAuthentication';
import type { StoryGroup } from '@/stories/storyFile';
import { ScreenLockedView } from '.';

export default { title: 'Views/ScreenLockedView' } satisfies StoryGroup;

/** Locks the app as after a pause, once the view can hear it. */
function StoryWrapper({ hasBiometry = false, force = false }: { hasBiometry?: boolean; force?: boolean }) {
	// React runs the effects of a child before those of its parent, so the view's own effects come
	// first.
	useEffect(() => {
		const request = { submit() {}, cancel() {}, hasBiometry, force };
		EventEmitter.emit(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, request);
	}, [hasBiometry, force]);
	return (
		<View style={{ flex: 1 }}>
			<ScreenLockedView />
		</View>
	);
}

export const Default = () => <StoryWrapper />;
export const WithBiometry = () => <StoryWrapper hasBiometry />;
export const WithCloseButton = () => <StoryWrapper force />;
export const WithBiometryAndClose = () => <StoryWrapper hasBiometry force />;
