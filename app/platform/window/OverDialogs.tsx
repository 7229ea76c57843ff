import type { ReactNode } from 'react';

interface OverDialogsProps {
	/** What a screen reader calls the window that it then has. */
	label: string;
	children: ReactNode;
}

/** The device shows its own dialogs above all of the app, and tells of what is urgent by itself. */
export const OverDialogs = ({ children }: OverDialogsProps): ReactNode => children;
