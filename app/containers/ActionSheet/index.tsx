import { createContext, createRef, type ReactNode, useContext, useEffect } from 'react';
import { onScreenLeft } from '@/lib/navigation/navigationService';
import { wrapperFor } from '@/lib/react/propsWrapper';
import EventEmitter from '@/lib/signals/EventEmitter';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { ActionSheet, type ActionSheetHandle } from './ActionSheet';
import type { ActionSheetOptions } from './options';

export type { ActionSheetItem, ActionSheetOptions } from './options';
export { ACTION_SHEET_ANIMATION_DURATION } from './usePresentation';

/** The one sheet of the app. */
const sheet = createRef<ActionSheetHandle>();

let forgetScreen = () => {};

/**
 * For code outside the view tree. Nothing happens while no sheet is mounted. What a sheet offers is meant for the screen
 * and the workspace in which it was opened, so it closes with these.
 */
export function showActionSheetRef(options: ActionSheetOptions): void {
	currentWorkspace()?.onLeave(hideActionSheetRef);
	forgetScreen();
	forgetScreen = onScreenLeft(hideActionSheetRef);
	sheet.current?.showActionSheet(options);
}

export const hideActionSheetRef = (): void => sheet.current?.hideActionSheet();

const ActionSheetContext = createContext<ActionSheetHandle>({ showActionSheet() {}, hideActionSheet() {} });
const mountedSheet: ActionSheetHandle = { showActionSheet: showActionSheetRef, hideActionSheet: hideActionSheetRef };

export function ActionSheetProvider({ children }: { children: ReactNode }) {
	useEffect(() => EventEmitter.on('HIDE_ACTION_SHEET', hideActionSheetRef), []);
	return (
		<ActionSheetContext value={mountedSheet}>
			{children}
			<ActionSheet ref={sheet} />
		</ActionSheetContext>
	);
}

export const useActionSheet = (): ActionSheetHandle => useContext(ActionSheetContext);

/** Hands the two operations to a component as props, for class components. */
export const withActionSheet = wrapperFor('WithActionSheet', useActionSheet);
