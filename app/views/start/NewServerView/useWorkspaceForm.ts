/*
 * Joins the address field with the certificate, the history and the connecting for one screen.
 * Typed text updates the field at once, looks up a certificate and asks for a debounced history
 * search. Requests go out to the store, and their outcome comes back from there as a failure
 * message or a connected flag, which sets or clears the error of the field.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useForm } from 'react-hook-form';
import { useDispatch } from 'react-redux';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import { OPEN_WORKSPACE_URL } from '@/lib/buildSettings';
import { events, logEvent } from '@/lib/log';
import { onNewServerRequest } from '@/lib/signals/newServerRequest';
import { announce } from '@/platform/accessibility';
import { isExternalKeyboardConnected } from '@/platform/input/externalKeyboard';
import { isFocusFree } from '@/platform/input/pageFocus';
import { basicAuth, completeUrl } from '@/services/session/typedAddress';
import { serverRequest } from '@/store/actions/server';
import { useAppSelector } from '@/store/useAppSelector';
import { useCertificate } from './useCertificate';
import { useConnectServer } from './useConnectServer';
import { useServersHistory } from './useServersHistory';

export interface WorkspaceForm {
	workspaceUrl: string;
}

/** The field for the address, and every way by which this screen asks for a workspace. */
export function useWorkspaceForm() {
	const dispatch = useDispatch();
	const previousServer = useAppSelector(state => state.server.previousServer);
	const failureMessage = useAppSelector(state => state.server.failureMessage);
	const connected = useAppSelector(state => state.server.connected);
	const [hasAskedForOpen, setHasAskedForOpen] = useState(false);

	const { control, watch, setValue, setError, clearErrors, setFocus, formState } = useForm<WorkspaceForm>({
		defaultValues: { workspaceUrl: '' }
	});
	const workspaceUrl = watch('workspaceUrl');
	const error = formState.errors.workspaceUrl?.message;

	const { serversHistory, queryServerHistory, deleteServerHistory } = useServersHistory();
	const { certificate, autocompleteCertificate } = useCertificate();
	const { submit } = useConnectServer({ workspaceUrl, certificate, previousServer });

	function fillIn(address: string): void {
		setValue('workspaceUrl', address);
		// Setting the value doesn't take away an error that was set by hand, so an old failure
		// would stay beside the new address.
		clearErrors();
	}

	function changeText(text: string): void {
		fillIn(text);
		queryServerHistory(text);
		// The lookup uses the completed address, because submit compares the certificate with that
		// form and not with the typed text.
		autocompleteCertificate(completeUrl(text));
	}

	function connectFromHistory({ url, username }: ServersHistory): void {
		fillIn(url);
		autocompleteCertificate(url);
		// The address is handed over explicitly: submit still holds the workspaceUrl of the last
		// render, which fillIn can't change within this call.
		submit({ serverUrl: url, fromServerHistory: true, username: username ?? undefined });
	}

	function connectOpen(): void {
		logEvent(events.NS_CONNECT_TO_WORKSPACE);
		setHasAskedForOpen(true);
		dispatch(serverRequest(OPEN_WORKSPACE_URL));
	}

	// An effect event sees the values of the latest render, so the subscription below can be made
	// once and kept until unmounting.
	const handleNewServerEvent = useEffectEvent((server: string) => {
		fillIn(server);
		const address = completeUrl(server);
		basicAuth(address, server);
		dispatch(serverRequest(address));
	});

	useEffect(() => onNewServerRequest(server => handleNewServerEvent(server)), []);

	// Reads the current error without making it a dependency of the effect below. Otherwise,
	// clearing the error by typing would run that effect again and put the same failure back.
	const showFailure = useEffectEvent((message: string) => {
		// Who sits at a keyboard corrects the address at once.
		if (isExternalKeyboardConnected() && isFocusFree()) setFocus('workspaceUrl');
		// The same answer to the same address needn't be read out again.
		if (message === error) return;
		announce(message);
		setError('workspaceUrl', { message });
	});

	useEffect(() => {
		if (failureMessage) showFailure(failureMessage);
	}, [failureMessage]);

	useEffect(() => {
		// Who comes back to the screen finds no complaint about an address that has worked after all.
		if (connected) clearErrors();
	}, [connected, clearErrors]);

	return {
		control,
		workspaceUrl,
		error,
		changeText,
		// The wrapper drops whatever a press handler passes, which submit would otherwise take for
		// its options.
		submit: () => submit(),
		connectOpen,
		hasAskedForOpen,
		serversHistory,
		connectFromHistory,
		deleteServerHistory
	};
}
