/** The state that stories begin with, and what is laid around each of them. */
import { type ComponentType, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { useCallStore } from '@/media-signaling/callStore';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { setUser } from '@/store/actions/login';
import { selectServerRequest } from '@/store/actions/server';
import { initStore } from '@/store/holder';
import { BOT, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { InTheme } from '@/stories/InTheme';
import { mockedStore, resetMockedStore } from '@/stories/mockedStore';
import { Prepared } from '@/stories/withState';
import { type ThemeName, themes } from '@/theme/colors';
import { setNativeTheme } from '@/theme/preferences';

// Runs as the module loads, so whatever reads the shared store holder gets the same store that
// `ComponentFrame` is given below.
initStore(mockedStore);
prepare();

/** Every story begins with the same, whatever those before it have done. */
function prepare(): void {
	// The reset has to come first: it would wipe out the workspace and the user that the next two
	// lines dispatch.
	resetMockedStore();
	mockedStore.dispatch(selectServerRequest(DEMO_WORKSPACE, '7.0.0'));
	mockedStore.dispatch(setUser({ id: 'abc', ...BOT }));
	// These two keep their state outside the mocked store, so resetting that one leaves a call or
	// a search of the previous story in place.
	useCallStore.getState().reset();
	usePeerAutocompleteStore.getState().reset();
}

interface StoryContext {
	globals: { theme?: ThemeName };
}

/**
 * Globals without a theme mean light, which is what the story test relies on when it passes an
 * empty object.
 */
function inApp(Story: ComponentType, { globals: { theme = 'light' } }: StoryContext) {
	return (
		<ComponentFrame store={mockedStore}>
			<InTheme theme={theme}>
				<NativeTheme theme={theme} />
				<View style={[styles.fill, { backgroundColor: themes[theme].surfaceRoom }]}>
					<Prepared prepare={prepare}>
						<Story />
					</Prepared>
				</View>
			</InTheme>
		</ComponentFrame>
	);
}

function NativeTheme({ theme }: { theme: ThemeName }) {
	// An effect, so that rendering stays free of side effects; it runs again when the theme
	// changes.
	useEffect(() => setNativeTheme(theme), [theme]);
	return null;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

export const preview = { decorators: [inApp], initialGlobals: { theme: 'light' } };
