/** All that people's browsers send, as those see it who run the workspace or sit between. */
import type { BrowserContext } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import { type Network, openNetwork } from '../workspace/testing/network';

export class Recording {
	private readonly connections: Buffer[][] = [];
	/** Frames of realtime connections, which travel masked, and the addresses of all requests, to whomever they go. */
	private readonly texts: string[] = [];

	/** A way to the workspace on which each byte is noted: requests with their addresses, headers, texts and files. */
	openNetwork(workspace: Workspace): Promise<Network> {
		return openNetwork(workspace, () => {
			const connection: Buffer[] = [];
			this.connections.push(connection);
			return bytes => connection.push(bytes);
		});
	}

	/** To be called before the browser opens a page. */
	watch(context: BrowserContext): void {
		context.on('request', request => this.texts.push(request.url()));
		context.on('page', page =>
			page.on('websocket', socket => socket.on('framesent', ({ payload }) => this.texts.push(payload.toString())))
		);
	}

	/** Those of the secrets that stand in it in any form that can be read without a key. */
	find(secrets: readonly (string | Buffer)[]): string[] {
		const sent = [...this.connections.map(parts => Buffer.concat(parts)), Buffer.from(this.texts.join('\n'))];
		const readable = sent.map(bytes => bytes.toString('latin1').toLowerCase());
		return secrets
			.map(secret => secret.toString())
			.filter(secret => {
				const bytes = Buffer.from(secret);
				const forms = [bytes.toString('latin1'), encodeURIComponent(secret), bytes.toString('hex'), escaped(secret)];
				return (
					forms.some(form => readable.some(text => text.includes(form.toLowerCase()))) ||
					base64Of(bytes).some(form => sent.some(text => text.includes(form)))
				);
			});
	}
}

/** As JSON may write it. */
const escaped = (text: string): string =>
	text.replace(/[^ -~]/g, letter => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** What stands in Base64, however many bytes come before and behind; with each of the two alphabets. */
function base64Of(bytes: Buffer): string[] {
	return [0, 1, 2].flatMap(shift => {
		const text = Buffer.concat([Buffer.alloc(shift), bytes]).toString('base64');
		// The letters at both ends also hold bits of the bytes beside them.
		const own = text.replace(/=+$/, '').slice(shift && shift + 1, -1);
		return [own, own.replaceAll('+', '-').replaceAll('/', '_')];
	});
}
