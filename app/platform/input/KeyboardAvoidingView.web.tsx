import { View, type ViewProps } from 'react-native';
import { useKeyboardState } from './keyboard';

/** The part of it that the keyboard covers becomes empty space below its content. */
export function KeyboardAvoidingView({ style, ...rest }: ViewProps) {
	const { height } = useKeyboardState();
	return <View style={[style, height > 0 && { paddingBottom: height }]} {...rest} />;
}
