/**
 * Certificates with which the user proves who they are to a server. Browsers choose them on their own, out of a
 * page's sight, and the app's native shell has no access to the device's store, so there are none to pick unless
 * a test brings a stand-in.
 */
import { getTestDouble } from './testDoubles';

interface ClientCertificates {
	pickCertificate(): Promise<string | null>;
	useCertificate(name: string | null, host: string): void;
	removeCertificate(name: string): void;
}

/** The name of the certificate that the user has picked, null when none was. */
export async function pickCertificate(): Promise<string | null> {
	return (await getCertificates()?.pickCertificate?.()) ?? null;
}

/** The certificate for all further connections to the host; null for none. */
export function useCertificate(name: string | null, host: string): void {
	getCertificates()?.useCertificate?.(name, host);
}

export function removeCertificate(name: string): void {
	getCertificates()?.removeCertificate?.(name);
}

function getCertificates(): Partial<ClientCertificates> | undefined {
	return getTestDouble<ClientCertificates>('clientCertificates');
}
