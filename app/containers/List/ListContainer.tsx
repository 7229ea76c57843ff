import { ScrollView, type ScrollViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';

export function ListContainer(props: ScrollViewProps) {
	const { bottom } = useSafeAreaInsets();
	return (
		<ScrollView
			contentContainerStyle={{ paddingTop: 16, paddingBottom: bottom }}
			// Without an inset of its own, the indicator can end up in the middle of the screen.
			scrollIndicatorInsets={{ right: 1 }}
			{...scrollViewKeyboardProps}
			{...props}
		/>
	);
}
ListContainer.displayName = 'List.Container';
