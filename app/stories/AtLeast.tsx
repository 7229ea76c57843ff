import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';

interface AtLeastProps {
	width: number;
	children: ReactNode;
}

/** Gives what is meant for a tablet its width also on a phone, where one scrolls sideways. */
export const AtLeast = ({ width, children }: AtLeastProps) => (
	<ScrollView horizontal style={{ alignSelf: 'stretch' }} contentContainerStyle={{ flexGrow: 1, minWidth: width }}>
		{children}
	</ScrollView>
);
