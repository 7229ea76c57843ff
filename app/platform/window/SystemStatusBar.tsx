import { StatusBar } from 'react-native';

interface SystemStatusBarProps {
	/** The colour of the icons and texts in the bar: dark ones on a light background. */
	style: 'light' | 'dark';
	backgroundColor: string;
}

export function SystemStatusBar({ style, backgroundColor }: SystemStatusBarProps) {
	return (
		<StatusBar
			animated
			barStyle={style === 'dark' ? 'dark-content' : 'light-content'}
			backgroundColor={backgroundColor}
		/>
	);
}
