import { encodeAddress } from '@/lib/addresses/addresses';
import type { Download } from '@/platform/files/fileTypes';
import { downloadFile } from '@/platform/files/transfer';
import { NoAnswerError } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { requestHeaders } from '@/server/sdk/settings';
import { unlessSwallowed } from '../uploads/transfers';

/** Downloads a file. What a dead network has swallowed is asked for once more, as soon as there is another login. */
export async function fetchFile(
	{ url, to, signal = new AbortController().signal }: Omit<Download, 'headers' | 'onProgress'>,
	workspace: ConnectedWorkspace
): Promise<void> {
	const attempt = () =>
		unlessSwallowed({ to: workspace, signal }, moving =>
			downloadFile({ url: encodeAddress(url), headers: requestHeaders(url), to, ...moving })
		);
	try {
		await attempt();
	} catch (error) {
		if (!(error instanceof NoAnswerError)) throw error;
		await attempt();
	}
}
