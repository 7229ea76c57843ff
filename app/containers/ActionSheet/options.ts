import type { ReactElement } from 'react';
import type { IconName } from '@/containers/CustomIcon';
import type { Snap } from './detents';

/** What a caller wants the sheet to show: a list of `options`, or its own `children`. */
export interface ActionSheetOptions {
	/** What a screen reader calls the sheet: whose actions it lists, or what is chosen, shown or asked there. */
	name: string;
	options?: ActionSheetItem[];
	children?: ReactElement | null;
	/** A Cancel button under the options. */
	hasCancel?: boolean;
	/** Drawn between the handle and the content; a list of options needs its height to size the sheet. */
	customHeader?: ReactElement | null;
	headerHeight?: number;
	/** Fixed resting heights in place of the content's own. */
	snaps?: Snap[];
	portraitSnaps?: Snap[];
	landscapeSnaps?: Snap[];
	/** False keeps the user from dragging the sheet. */
	enableContentPanningGesture?: boolean;
	/** The children fill the sheet, unless `hugContent` lets them keep their own size. */
	fullContainer?: boolean;
	hugContent?: boolean;
	/** Called once, when the sheet has closed. A sheet that is replaced by another one doesn't call it. */
	onClose?: () => void;
}

export interface ActionSheetItem {
	/** Also the row's key, so it is unique within a sheet. */
	title: string;
	subtitle?: string;
	icon?: IconName;
	danger?: boolean;
	enabled?: boolean;
	/** What a press on the disabled row explains. */
	disabledReason?: string;
	onPress: () => void;
	right?: () => ReactElement | null;
	testID?: string;
	accessibilityLabel?: string;
}
