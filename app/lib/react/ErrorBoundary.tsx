import { Component, type ReactNode, useEffect, useState } from 'react';
import log from '@/lib/log';

interface ErrorBoundaryProps {
	/** Gives what stands in place of what can't be drawn; nothing does without it. `retry` draws that once more. */
	fallback?: (retry: () => void) => ReactNode;
	children: ReactNode;
}

/** Keeps a fault in drawing to itself. React tells only a class of it, and without one it empties the whole page. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { readonly hasFailed: boolean }> {
	override state = { hasFailed: false };

	static getDerivedStateFromError() {
		return { hasFailed: true };
	}

	override componentDidCatch(error: unknown): void {
		log(error);
	}

	private readonly retry = () => this.setState({ hasFailed: false });

	override render(): ReactNode {
		const { fallback, children } = this.props;
		return this.state.hasFailed ? fallback?.(this.retry) : children;
	}
}

/** For a fallback: once this value is another than at the failure, all may be well. */
export function useRetryWhenChanged(value: unknown, retry: () => void): void {
	const [failedWith] = useState(() => value);
	useEffect(() => {
		if (!Object.is(value, failedWith)) retry();
	}, [value, failedWith, retry]);
}
