import { Component, type ComponentType, type ReactNode } from 'react';
import log from '@/lib/log';

export interface FallbackProps {
	/** Draws what has failed once more. */
	onRetry(): void;
}

interface ErrorBoundaryProps {
	/** Stands in place of what can't be drawn; nothing does without it. */
	fallback?: ComponentType<FallbackProps>;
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
		const { fallback: Fallback, children } = this.props;
		if (!this.state.hasFailed) return children;
		return Fallback && <Fallback onRetry={this.retry} />;
	}
}
