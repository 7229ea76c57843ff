import type { PropsWithChildren } from 'react';
import { Modal } from 'react-native';

interface TopWindowProps {
	/** What a screen reader calls the window. */
	label: string;
	/** Whether everything behind the window is out of sight, also for a screen reader. */
	hidesRest: boolean;
	/** The back button, or the Escape key. */
	onBack?: () => void;
}

/**
 * A window of its own above the whole app, overlays included, for as long as it is mounted. The back button doesn't
 * close it by itself.
 */
export function TopWindow({ onBack = stayOpen, children }: PropsWithChildren<TopWindowProps>) {
	// The system lets a screen reader into the uppermost window only, so there is nothing left to hide.
	return (
		<Modal visible transparent statusBarTranslucent navigationBarTranslucent onRequestClose={onBack}>
			{children}
		</Modal>
	);
}

function stayOpen(): void {}
