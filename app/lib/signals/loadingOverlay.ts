import { useEffect } from 'react';
import EventEmitter from './EventEmitter';

export const LOADING_EVENT = 'LOADING_EVENT';

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		[LOADING_EVENT]: [LoadingRequest];
	}
}

export interface LoadingRequest {
	visible: boolean;
	/** Lets the user end the wait with a tap. */
	onCancel?: () => void;
}

let isCovered = false;

/** What lies below can't be seen yet. */
export const isAppCovered = (): boolean => isCovered;

/** Covers the whole app while something must finish first, or uncovers it. */
export function sendLoadingEvent({ visible, onCancel }: LoadingRequest): void {
	isCovered = visible;
	EventEmitter.emit(LOADING_EVENT, { visible, onCancel });
}

/** Covers the app until the work has ended, so that it can't be begun twice nor left in the middle. */
export async function withLoadingOverlay<Result>(work: Promise<Result>): Promise<Result> {
	sendLoadingEvent({ visible: true });
	try {
		return await work;
	} finally {
		sendLoadingEvent({ visible: false });
	}
}

/** From then on somebody wonders whether they have pressed at all, in milliseconds. */
const PATIENCE = 300;

/** Covers the app while something the user wants to see is on its way, unless that comes at once. */
export async function coverWhenLate<Result>(work: Promise<Result>): Promise<Result> {
	let isCovered = false;
	const timer = setTimeout(() => {
		isCovered = true;
		sendLoadingEvent({ visible: true });
	}, PATIENCE);
	try {
		return await work;
	} finally {
		clearTimeout(timer);
		if (isCovered) sendLoadingEvent({ visible: false });
	}
}

/** Covers the app for as long as `visible` holds and the screen that asks is there. */
export function useLoadingOverlay(visible: boolean): void {
	useEffect(() => {
		if (!visible) return;
		sendLoadingEvent({ visible: true });
		return () => sendLoadingEvent({ visible: false });
	}, [visible]);
}
