import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlayerProps {
	/** Of the web, or of a file of the app. */
	uri: string;
	/** What a screen reader calls it. */
	label: string;
	/** Else the user begins it. */
	playsAtOnce?: boolean;
	/** Something covers it. It doesn't go on by itself afterwards. */
	isCovered?: boolean;
	onLoad?(): void;
	onError?(): void;
	style?: StyleProp<ViewStyle>;
	/** What takes the focus. */
	ref?: Ref<unknown>;
}
