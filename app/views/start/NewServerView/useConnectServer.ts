import { useDispatch } from 'react-redux';
import UserPreferences from '@/database/userPreferences';
import log, { events, logEvent } from '@/lib/log';
import { CERTIFICATE_KEY } from '@/lib/storageKeys';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { disconnect } from '@/services/session/connect';
import { basicAuth, completeUrl } from '@/services/session/typedAddress';
import { selectServerClear, serverRequest } from '@/store/actions/server';
import type { ChosenCertificate } from './useCertificate';

interface ConnectServer {
	workspaceUrl: string;
	certificate: ChosenCertificate | null;
	previousServer: string | null;
}

interface SubmitOptions {
	/** In place of the address in the field. */
	serverUrl?: string;
	fromServerHistory?: boolean;
	username?: string;
}

export function useConnectServer({ workspaceUrl, certificate, previousServer }: ConnectServer) {
	const dispatch = useDispatch();

	/** Asks for the workspace. What becomes of it shows in the store, and on the screen that opens. */
	function submit({ serverUrl, fromServerHistory = false, username }: SubmitOptions = {}): void {
		logEvent(events.NS_CONNECT_TO_WORKSPACE);
		// The workspace that somebody adds another one to stays connected, as they may go back to it.
		if (!previousServer) {
			disconnect().catch(log);
			dispatch(selectServerClear());
		}
		const text = serverUrl || workspaceUrl;
		if (!text) return;

		dismissKeyboard();
		const server = completeUrl(text);
		if (certificate?.server === server) UserPreferences.setString(`${CERTIFICATE_KEY}-${server}`, certificate.name);
		basicAuth(server, text);
		dispatch(fromServerHistory ? serverRequest(server, username, true) : serverRequest(server));
	}

	return { submit };
}
