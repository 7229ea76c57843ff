/** What the screens of this area are opened with. */
import type { PickedFile } from '@/platform/files/pickerTypes';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		ShareListView: undefined;
		SelectServerView: undefined;
		ShareView: ShareViewParams;
	}
}

export interface ShareViewParams {
	/** The room that gets it, and the thread there, if any. */
	readonly rid: string;
	readonly tmid?: string;
	readonly attachments: readonly PickedFile[];
	/** From another app; the rest is about a room's composer that has opened the screen. */
	readonly text?: string;
	readonly isShareExtension?: boolean;
	/** What stands in the composer comes along. */
	readonly startShareView?: () => ComposedMessage;
	/** It gets back what it is to hold from now on. */
	readonly finishShareView?: (composed: ComposedMessage) => void;
}

interface ComposedMessage {
	readonly text: string;
	readonly selectedMessages: readonly string[];
}
