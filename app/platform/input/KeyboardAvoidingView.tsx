import type { ViewProps } from 'react-native';
import { KeyboardAvoidingView as LibraryView } from 'react-native-keyboard-controller';

/**
 * The part of it that the keyboard covers becomes empty space below its content. Its place is measured in the window: it
 * may begin below a header.
 */
export function KeyboardAvoidingView(props: ViewProps) {
	return <LibraryView behavior='padding' automaticOffset {...props} />;
}
