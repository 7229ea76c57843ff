import {
	type Component as ClassComponent,
	type ComponentType,
	createContext,
	createRef,
	type ReactNode,
	type Ref,
	useContext
} from 'react';
import { componentStatics } from '@/lib/componentStatics';
import { ActionSheet, type ActionSheetHandle } from './ActionSheet';
import type { ActionSheetOptions } from './options';

export type { ActionSheetItem, ActionSheetOptions } from './options';
export { ACTION_SHEET_ANIMATION_DURATION } from './usePresentation';

/** The one sheet of the app. */
const sheet = createRef<ActionSheetHandle>();

/** For code outside the view tree. Nothing happens while no sheet is mounted. */
export const showActionSheetRef = (options: ActionSheetOptions): void => sheet.current?.showActionSheet(options);
export const hideActionSheetRef = (): void => sheet.current?.hideActionSheet();

const ActionSheetContext = createContext<ActionSheetHandle>({ showActionSheet() {}, hideActionSheet() {} });
const mountedSheet: ActionSheetHandle = { showActionSheet: showActionSheetRef, hideActionSheet: hideActionSheetRef };

export function ActionSheetProvider({ children }: { children: ReactNode }) {
	return (
		<ActionSheetContext value={mountedSheet}>
			{children}
			<ActionSheet ref={sheet} />
		</ActionSheetContext>
	);
}

export const useActionSheet = (): ActionSheetHandle => useContext(ActionSheetContext);

/** Hands the two operations to a component as props, for class components. The component's statics stay reachable. */
export function withActionSheet<Props extends object, Statics extends object>(
	Component: ComponentType<Props> & Statics
) {
	const Plain: ComponentType<Props> = Component;
	function WithActionSheet(props: Omit<Props, keyof ActionSheetHandle> & { ref?: Ref<ClassComponent<Props>> }) {
		// Together the two parts make up all of the component's props; the compiler can't add them up.
		return <Plain {...(props as object as Props)} {...useActionSheet()} />;
	}
	WithActionSheet.displayName = `withActionSheet(${Plain.displayName ?? Plain.name})`;
	return Object.assign(WithActionSheet, componentStatics(Component) as Omit<Statics, 'displayName' | 'prototype'>);
}
