import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/**
 * Somebody's time with their keys in a workspace, from the login until they leave. Work with keys takes long and may
 * outlast it; it asks after every wait whether it still counts, or it would bring keys back that the user has removed.
 */
export class KeySession {
	readonly userId: string;
	privateKey: CryptoKey | null = null;
	/** The text of its JWK, as the workspace keeps it. */
	publicKey: string | null = null;
	/** The workspace is known to hold the same pair. Before that no room key is made, taken or asked for. */
	isReady = false;
	private hasEnded = false;

	constructor(readonly workspace: ConnectedWorkspace) {
		this.userId = workspace.user.id ?? '';
	}

	get isOn(): boolean {
		return !this.hasEnded && this.workspace.isCurrent() && this.workspace.user.id === this.userId;
	}

	ensureOn(): void {
		if (!this.isOn) throw new Error('The user has left');
	}

	end(): void {
		this.hasEnded = true;
		this.isReady = false;
		this.privateKey = null;
		this.publicKey = null;
	}
}
