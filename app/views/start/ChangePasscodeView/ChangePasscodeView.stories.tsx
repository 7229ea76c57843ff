/*
 * Shows the passcode screen in its two forms, one that can be closed and one that is forced, by
 * emitting the request that opens it.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LocalAuthConstants } from '@/services/session/localAuthentication';
import type { StoryGroup } from '@/stories/storyFile';
import { ChangePasscodeView } from '.';

export default { title: 'Views/ChangePasscodeView' } satisfies StoryGroup;

/** Asks for a passcode as the app does, once the view can hear it. */
function StoryWrapper({ force = false }: { force?: boolean }) {
	// React runs a child's effects before its parent's, so the view's own have run by the time
	// this emits.
	useEffect(() => {
		EventEmitter.emit(LocalAuthConstants.CHANGE_PASSCODE_EMITTER, { submit() {}, cancel() {}, force });
	}, [force]);
	return (
		<View style={{ flex: 1 }}>
			<ChangePasscodeView />
		</View>
	);
}

export const Default = () => <StoryWrapper />;
export const Forced = () => <StoryWrapper force />;
