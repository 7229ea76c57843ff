/*
 * Holds the client certificate picked or remembered for one server address, as a pair of name and
 * address. Each function gets the address from its caller, and storing both together lets the
 * connecting code compare the stored address with the one it is about to ask for.
 */
import { useState } from 'react';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { sslPinning } from '@/services/session/clientCertificates';

/** It counts for this workspace alone; the user may type on towards another one. */
export interface ChosenCertificate {
	readonly name: string;
	readonly server: string;
}

/** The client certificate for the address in the field. */
export function useCertificate() {
	const [certificate, setCertificate] = useState<ChosenCertificate | null>(null);

	function autocompleteCertificate(server: string): void {
		const name = sslPinning.restoreCertificate(server);
		setCertificate(name ? { name, server } : null);
	}

	async function chooseCertificate(server: string): Promise<void> {
		try {
			const name = await sslPinning.pickCertificate();
			// No name clears an earlier choice, while a thrown error leaves it in place.
			setCertificate(name ? { name, server } : null);
		} catch (error) {
			log(error);
		}
	}

	function removeCertificate(server: string): void {
		showConfirmationAlert({
			message: i18n.t('You_will_unset_a_certificate_for_this_server'),
			confirmationText: i18n.t('Remove'),
			// Nothing is removed, in storage or in state, until the user confirms.
			onPress: () => {
				sslPinning.removeCertificate(server);
				setCertificate(null);
			}
		});
	}

	return { certificate, autocompleteCertificate, chooseCertificate, removeCertificate };
}
