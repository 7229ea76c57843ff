import { requireNativeView } from 'expo';
import { type ReactNode, useState } from 'react';
import type { ViewProps } from 'react-native';
import { isExternalKeyboardConnected } from '../input/externalKeyboard';

interface Props {
	/** The native id of what follows the list. */
	readonly exitFocusId: string;
	/** The list alone. */
	readonly children: ReactNode;
}

/** Our own view in `modules/external-input`. */
const Frame = requireNativeView<Props & ViewProps>('ExternalInput');

/** Has the keyboard find its way in a list that stands upside down, and out of it. */
export function InvertedFocus({ exitFocusId, children }: Props) {
	// Changing over later would draw the list anew.
	const [isNeeded] = useState(isExternalKeyboardConnected);
	if (!isNeeded) return children;
	return (
		<Frame exitFocusId={exitFocusId} style={{ flex: 1 }}>
			{children}
		</Frame>
	);
}
